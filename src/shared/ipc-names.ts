/** Carries every request of the window to the host. */
export const IPC_INVOKE = 'ob:invoke'
/** Carries every event of the host to its windows. */
export const IPC_EVENT = 'ob:event'
/** The object through which a page reaches the host, and nothing else does. */
export const BRIDGE_NAME = 'centre'
