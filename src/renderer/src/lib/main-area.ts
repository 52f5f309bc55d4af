export const MAIN_ID = 'main'

/** The next Tab then enters the page instead of going on through the sidebar. */
export const focusMain = () => document.getElementById(MAIN_ID)?.focus({ preventScroll: true })
