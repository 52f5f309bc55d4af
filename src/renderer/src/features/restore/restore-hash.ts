/** Ends the address of the backups page for somebody who is sent there to restore. */
export const RESTORE_HASH = '#restore'
