; The data root, its folders, and who may do what in them. docs/windows.md says it in words.

; Owned by the Administrators, nothing inherited, read by whoever is logged in at the PC (IU) and
; by the collector (LS).
!define READ_ONLY "O:BAG:BAD:P(A;OICI;FA;;;SY)(A;OICI;FA;;;BA)(A;OICI;0x1200a9;;;IU)(A;OICI;0x1200a9;;;LS)"
; The desk changes what is inside, but can't remove or rename the folder.
!define DESK_WRITES "${READ_ONLY}(A;;0x1200af;;;IU)(A;OICIIO;0x1301bf;;;IU)"
!define COLLECTOR_WRITES "${READ_ONLY}(A;OICI;0x1301bf;;;LS)"

; "incoming" has the rights of "vault", since a file that is moved keeps its own.
!macro ForEachFolder step
  !insertmacro With ${step} "$Root" "${READ_ONLY}"
  !insertmacro With ${step} "$Root\data" "${DESK_WRITES}"
  !insertmacro With ${step} "$Root\drop" "${DESK_WRITES}"
  !insertmacro With ${step} "$Root\licence" "${DESK_WRITES}"
  !insertmacro With ${step} "$Root\incoming" "${COLLECTOR_WRITES}"
  !insertmacro With ${step} "$Root\vault" "${COLLECTOR_WRITES}"
  !insertmacro With ${step} "$Root\status" "${COLLECTOR_WRITES}"
!macroend

!macro With step folder rights
  StrCpy $Folder "${folder}"
  StrCpy $Rights "${rights}"
  Call ${step}
!macroend

!define ROOT_FILE "$INSTDIR\data-root.txt"
!define ADMINISTRATORS "S-1-5-32-544"
!define UTF_8 65001
!define NOT_THERE -1
!define IS_FOLDER 0x10
!define IS_LINK 0x400
!define IS_COMPRESSED 0x800
!define ALREADY_EXISTS 183

Var Root
Var Folder
Var Rights

Function ReadDataRoot
  StrCpy $Root "$APPDATA\Orbelane"
  ${IfNot} ${FileExists} "${ROOT_FILE}"
    Return
  ${EndIf}
  ; FileRead would take it for the PC's own code page; the program reads UTF-8.
  FileOpen $0 "${ROOT_FILE}" r
  System::Call '*(&v1024) p .r1'
  System::Call 'kernel32::ReadFile(p r0, p r1, i 1000, *i, p 0)'
  System::Call 'kernel32::MultiByteToWideChar(i ${UTF_8}, i 0, p r1, i -1, w .r2, i ${NSIS_MAX_STRLEN})'
  FileClose $0
  System::Call 'shlwapi::StrTrimW(w r2r2, w "\$\r$\n")'
  StrCpy $Root $2
  StrCpy $0 $Root 2 1
  ${If} $0 != ":\"
    !insertmacro Stop ${ROOT_REFUSED} "Le fichier ${ROOT_FILE} ne désigne pas un dossier de cet ordinateur. Corrigez-le, puis recommencez. Rien n’a été modifié."
  ${EndIf}
FunctionEnd

Function WriteDataRoot
  ${If} ${FileExists} "${ROOT_FILE}"
    Return
  ${EndIf}
  ClearErrors
  FileOpen $0 "${ROOT_FILE}" w
  FileWrite $0 "$Root$\r$\n"
  FileClose $0
  ${If} ${Errors}
    !insertmacro Stop ${STEP_FAILED} "Le fichier ${ROOT_FILE} n’a pas pu être écrit."
  ${EndIf}
FunctionEnd

Function JudgeDataFolders
  !insertmacro ForEachFolder JudgeFolder
FunctionEnd

Function MakeDataFolders
  !insertmacro ForEachFolder MakeFolder
FunctionEnd

; Any account can make the root before the first installation, and would keep its hold on it.
Function JudgeFolder
  System::Call 'kernel32::GetFileAttributesW(w "$Folder") i .r0'
  ${If} $0 = ${NOT_THERE}
    Return
  ${EndIf}
  IntOp $1 ${IS_FOLDER} | ${IS_LINK}
  IntOp $0 $0 & $1
  ${If} $0 <> ${IS_FOLDER}
    !insertmacro Stop ${ROOT_REFUSED} "$Folder est un lien ou un fichier, et non un dossier. Déplacez-le, puis recommencez. Rien n’a été modifié."
  ${EndIf}
  ${IfNot} ${FileExists} "${ROOT_FILE}"
    Call ReadOwner
    ${If} $0 != ${ADMINISTRATORS}
      !insertmacro Stop ${ROOT_REFUSED} "Le dossier $Folder existe déjà et n’appartient pas aux administrateurs : les sauvegardes n’y seraient pas protégées. Renommez-le, puis recommencez. Rien n’a été modifié."
    ${EndIf}
  ${EndIf}
FunctionEnd

; Leaves the owner's identifier in $0, or nothing when Windows doesn't tell.
Function ReadOwner
  StrCpy $0 ""
  System::Call 'advapi32::GetNamedSecurityInfoW(w "$Folder", i 1, i 1, *p .r1, p 0, p 0, p 0, *p) i .r2'
  ${If} $2 = 0
    System::Call 'advapi32::ConvertSidToStringSidW(p r1, *p .r1)'
    System::Call 'kernel32::lstrcpynW(w .r0, p r1, i ${NSIS_MAX_STRLEN})'
  ${EndIf}
FunctionEnd

; With its owner and rights in one call, so that it is open to nobody in between.
Function MakeFolder
  System::Call 'advapi32::ConvertStringSecurityDescriptorToSecurityDescriptorW(w "$Rights", i 1, *p .r1, p 0) i .r0 ?e'
  Pop $2
  ${If} $0 <> 0
    ; A SECURITY_ATTRIBUTES; each of its fields takes the room of a pointer.
    System::Call '*(p 24, p r1, p 0) p .r1'
    System::Call 'kernel32::CreateDirectoryW(w "$Folder", p r1) i .r0 ?e'
    Pop $2
  ${EndIf}
  ${If} $0 <> 0
    Call StopCompressing
  ${ElseIf} $2 = ${ALREADY_EXISTS}
    ; It may have been made since it was judged.
    Call JudgeFolder
  ${Else}
    !insertmacro Stop ${STEP_FAILED} "Le dossier $Folder n’a pas pu être créé (erreur $2)."
  ${EndIf}
FunctionEnd

; A new folder inherits it, and the collector would take a compressed backup for a sparse one.
Function StopCompressing
  System::Call 'kernel32::GetFileAttributesW(w "$Folder") i .r0'
  ${If} $0 & ${IS_COMPRESSED}
    nsExec::Exec '"$SYSDIR\compact.exe" /U "$Folder"'
    Pop $0
    ${If} $0 != 0
      !insertmacro Stop ${STEP_FAILED} "Le dossier $Folder est compressé. Retirez sa compression, puis recommencez."
    ${EndIf}
  ${EndIf}
FunctionEnd
