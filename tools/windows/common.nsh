; What the starter and the installer share. VERSION, PROGRAM and ICON come from build.ts.
Target amd64-unicode
ManifestDPIAware true
Name "Halvissa"

VIProductVersion "${VERSION}.0"
VIAddVersionKey /LANG=0 ProductName "Halvissa"
VIAddVersionKey /LANG=0 FileDescription "Halvissa"
VIAddVersionKey /LANG=0 FileVersion "${VERSION}"
VIAddVersionKey /LANG=0 LegalCopyright ""

!include LogicLib.nsh
!include FileFunc.nsh
