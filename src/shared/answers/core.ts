export interface AppStatus {
  todo: 'AppStatus'
}
export interface ChainCheck {
  todo: 'ChainCheck'
}
export interface DatedCentre {
  todo: 'DatedCentre'
}
export interface HealthReport {
  todo: 'HealthReport'
}
export interface IssuedCode {
  todo: 'IssuedCode'
}
export interface Settings {
  todo: 'Settings'
}
export interface UserSummary {
  todo: 'UserSummary'
}
export interface WriteTestStatus {
  todo: 'WriteTestStatus'
}
