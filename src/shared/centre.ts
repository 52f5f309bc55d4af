/** Business days are counted and times shown in this zone, whatever the PC is set to. */
export const TIME_ZONE = 'Africa/Casablanca'
