// Packed into a program for Windows, this stands in for the two that Wine can't run.
const { copyFileSync, readFileSync, writeFileSync } = require('node:fs')
const { connect, Socket } = require('node:net')

const args = process.argv.slice(2)

if (process.execPath.endsWith('msedge.exe')) {
  // Leads its two pipes to a browser of Linux, which first reads its arguments.
  const browser = connect(Number(readFileSync('C:\\browser-port.txt', 'utf8')), '127.0.0.1')
  browser.write(`${JSON.stringify(args)}\n`)
  new Socket({ fd: 3, writable: false }).pipe(browser)
  browser.pipe(new Socket({ fd: 4, readable: false }))
  browser.on('close', () => process.exit())
} else {
  copyFileSync(args.at(-1), 'C:\\printed.pdf')
  writeFileSync('C:\\printed.json', JSON.stringify(args.slice(0, -1)))
}
