import { AppShell } from '../../app/shell/app-shell.tsx'

export const ReadyGate = () => <AppShell />
