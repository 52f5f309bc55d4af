; Installs, upgrades and removes the program. The centre's data is never changed or removed.
!include common.nsh
!include MUI2.nsh
OutFile "${INSTALLER}"
RequestExecutionLevel admin
AllowSkipFiles off
BrandingText "Halvissa ${VERSION}"

!define TASK '/TN "Orbelane collector"'
!define LISTED "Software\Microsoft\Windows\CurrentVersion\Uninstall\Orbelane"

; The exit codes, for an installation with /S.
!define STEP_FAILED 2
!define PROGRAM_RUNNING 3
!define ROOT_REFUSED 4

!define MUI_ICON "${ICON}"
!define MUI_UNICON "${ICON}"
!define MUI_WELCOMEPAGE_TEXT "Halvissa va être installé ou mis à jour sur cet ordinateur. Les données du centre restent telles qu’elles sont.$\n$\nFermez Halvissa s’il est ouvert."
; No offer to start the program: it would run as the administrator.
!define MUI_FINISHPAGE_TEXT "Halvissa est installé. Ouvrez-le avec son raccourci sur le Bureau."
!define MUI_UNCONFIRMPAGE_TEXT_TOP "Halvissa va être retiré de cet ordinateur. Les données du centre et leurs sauvegardes sont conservées."
!insertmacro MUI_PAGE_WELCOME
!insertmacro MUI_PAGE_INSTFILES
!insertmacro MUI_PAGE_FINISH
!insertmacro MUI_UNPAGE_CONFIRM
!insertmacro MUI_UNPAGE_INSTFILES
!insertmacro MUI_LANGUAGE French

!macro Stop code sentence
  MessageBox MB_ICONSTOP "${sentence}" /SD IDOK
  SetErrorLevel ${code}
  Abort
!macroend

; Leaves the exit code in $0, or a word when it could not be run.
!macro Schtasks arguments
  nsExec::ExecToLog /OEM '"$SYSDIR\schtasks.exe" ${arguments}'
  Pop $0
!macroend

!include data-folders.nsh

!macro FindProgramFolder
  SetShellVarContext all
  ; There is no choice: the collector must run from a folder that the desk can't write.
  StrCpy $INSTDIR "$PROGRAMFILES64\Orbelane"
!macroend

; Windows lets nobody write a program that runs. The collector runs the same one, so it is held
; back, and given a moment to end.
!macro RefuseWhileRunning
  ${If} ${FileExists} "$INSTDIR\node.exe"
    !insertmacro Schtasks '/Change ${TASK} /DISABLE'
    !insertmacro Schtasks '/End ${TASK}'
    ${For} $1 1 10
      FileOpen $0 "$INSTDIR\node.exe" a
      ${IfThen} $0 != "" ${|} ${Break} ${|}
      Sleep 300
    ${Next}
    ${If} $0 == ""
      ; Before the sentence: the PC may be switched off while it still stands on the screen.
      !insertmacro Schtasks '/Change ${TASK} /ENABLE'
      !insertmacro Stop ${PROGRAM_RUNNING} "Halvissa est ouvert, peut-être dans la session d’une autre personne. Fermez-le, puis recommencez. Rien n’a été modifié."
    ${EndIf}
    FileClose $0
  ${EndIf}
!macroend

!macro RemoveCode
  RMDir /r "$INSTDIR\code"
  RMDir /r "$INSTDIR\window"
  RMDir /r "$INSTDIR\node_modules"
!macroend

Section
  !insertmacro FindProgramFolder
  Call ReadDataRoot
  Call JudgeDataFolders
  !insertmacro RefuseWhileRunning

  Call MakeDataFolders
  !insertmacro RemoveCode
  SetOutPath "$INSTDIR"
  Call WriteDataRoot
  File /r "${PROGRAM}/*"
  Call AddToWindows
  Call ScheduleCollector
SectionEnd

; data-root.txt stays, so that the next installation finds the centre's data again.
Section Uninstall
  !insertmacro FindProgramFolder
  !insertmacro RefuseWhileRunning

  !insertmacro Schtasks '/Delete ${TASK} /F'
  !insertmacro RemoveCode
  Delete "$INSTDIR\Halvissa.exe"
  Delete "$INSTDIR\node.exe"
  Delete "$INSTDIR\package.json"
  Delete "$INSTDIR\collector-task.xml"
  Delete "$INSTDIR\licences.txt"
  Delete "$INSTDIR\uninstall.exe"
  Delete "$DESKTOP\Halvissa.lnk"
  Delete "$SMPROGRAMS\Halvissa.lnk"
  DeleteRegKey HKLM "${LISTED}"
SectionEnd

Function AddToWindows
  ClearErrors
  CreateShortcut "$DESKTOP\Halvissa.lnk" "$INSTDIR\Halvissa.exe"
  CreateShortcut "$SMPROGRAMS\Halvissa.lnk" "$INSTDIR\Halvissa.exe"
  WriteUninstaller "$INSTDIR\uninstall.exe"
  WriteRegStr HKLM "${LISTED}" DisplayName "Halvissa"
  WriteRegStr HKLM "${LISTED}" DisplayVersion "${VERSION}"
  WriteRegStr HKLM "${LISTED}" DisplayIcon "$INSTDIR\Halvissa.exe"
  WriteRegStr HKLM "${LISTED}" UninstallString '"$INSTDIR\uninstall.exe"'
  ${If} ${Errors}
    !insertmacro Stop ${STEP_FAILED} "Les raccourcis de Halvissa n’ont pas pu être créés. Recommencez l’installation."
  ${EndIf}
FunctionEnd

Function ScheduleCollector
  !insertmacro Schtasks '/Create ${TASK} /F /XML "$INSTDIR\collector-task.xml"'
  ${If} $0 == 0
    !insertmacro Schtasks '/Run ${TASK}'
  ${EndIf}
  ${If} $0 != 0
    !insertmacro Stop ${STEP_FAILED} "La tâche qui protège les sauvegardes n’a pas pu être mise en place. Recommencez l’installation."
  ${EndIf}
FunctionEnd

; After an upgrade that failed, the backups go on being protected.
Function .onInstFailed
  !insertmacro Schtasks '/Change ${TASK} /ENABLE'
FunctionEnd
