; Halvissa.exe: runs the host without a console, waits for it, and says so when it fails.
!include common.nsh
OutFile "${PROGRAM}/Halvissa.exe"
Icon "${ICON}"
Caption "Halvissa"
RequestExecutionLevel user
SilentInstall silent

!define CREATE_NO_WINDOW 0x08000000
!define INFINITE -1
!define PROGRAM_FILES_X86 {7C5A40EF-A0FB-4BFC-874A-C0F2E0B9FA8E}
; The size of a STARTUPINFOW, which is also its first field.
!define STARTUP_BYTES 104
; Keeps the Arabic full stop at its end of the line.
!define RIGHT_TO_LEFT_MARK 0x200F

Section
  Call ClearNodeVariables
  Call RestoreSystemFolders
  Call RunHost
  ${If} $0 <> 0
    IntFmt $1 "%c" ${RIGHT_TO_LEFT_MARK}
    MessageBox MB_ICONSTOP "${FAILED_FR}$\n$\n${FAILED_AR}$1"
  ${EndIf}
  SetErrorLevel $0
SectionEnd

; Any account can set its own variables, and these make Node.js load other code.
Function ClearNodeVariables
  System::Call 'kernel32::SetEnvironmentVariableW(w "OPENSSL_CONF", p 0)'
  ; A copy of them all: "name=value", one after the other, and an empty one at the end.
  System::Call 'kernel32::GetEnvironmentStringsW() p .r0'
  ${Do}
    System::Call 'kernel32::lstrcpynW(w .r1, p r0, i ${NSIS_MAX_STRLEN})'
    StrCpy $2 $1 5
    ${If} $2 == "NODE_"
      System::Call 'shlwapi::StrCSpnW(w r1, w "=") i .r2'
      StrCpy $2 $1 $2
      System::Call 'kernel32::SetEnvironmentVariableW(w r2, p 0)'
    ${EndIf}
    System::Call 'kernel32::lstrlenW(p r0) i .r2'
    IntOp $2 $2 + 1
    IntOp $2 $2 * ${NSIS_CHAR_SIZE}
    IntPtrOp $0 $0 + $2
  ${LoopUntil} $1 == ""
FunctionEnd

; These say where the browser and PowerShell are looked for.
Function RestoreSystemFolders
  System::Call 'kernel32::SetEnvironmentVariableW(w "ProgramFiles", w "$PROGRAMFILES64")'
  ; In a program of 64 bits, $PROGRAMFILES32 is the same folder as the one above.
  GetKnownFolderPath $0 ${PROGRAM_FILES_X86}
  System::Call 'kernel32::SetEnvironmentVariableW(w "ProgramFiles(x86)", w r0)'
  System::Call 'kernel32::SetEnvironmentVariableW(w "SystemRoot", w "$WINDIR")'
FunctionEnd

; Leaves the host's exit code in $0.
Function RunHost
  ${GetParameters} $1
  StrCpy $1 '"$EXEDIR\node.exe" --disable-sigusr1 "$EXEDIR\code\main\main.js" $1'
  System::Call '*(i ${STARTUP_BYTES}, &v100) p .r2'
  System::Call '*(p, p, i, i) p .r3'
  System::Call 'kernel32::CreateProcessW(p 0, w r1, p 0, p 0, i 0, i ${CREATE_NO_WINDOW}, p 0, p 0, p r2, p r3) i .r4'
  StrCpy $0 1
  ${If} $4 <> 0
    System::Call '*$3(p .r4)'
    System::Call 'kernel32::WaitForSingleObject(p r4, i ${INFINITE})'
    System::Call 'kernel32::GetExitCodeProcess(p r4, *i .r0)'
  ${EndIf}
FunctionEnd
