// Loaded into the data process before the program: its clock can then be put forward.
const now = Date.now
let aheadMs = 0
Date.now = () => now() + aheadMs
process.on('message', (message: { type: string; ms: number }) => {
  if (message.type === 'sleep') aheadMs += message.ms
})
