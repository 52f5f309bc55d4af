// Loaded into the data process before the program: its clock is the tests', and can be put forward.
const now = Date.now
let aheadMs = Number(process.env.CLOCK_AHEAD_MS)
Date.now = () => now() + aheadMs
process.on('message', (message: { type: string; ms: number }) => {
  if (message.type === 'sleep') aheadMs += message.ms
})
