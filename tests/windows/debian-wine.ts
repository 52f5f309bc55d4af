import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { homedir, tmpdir } from 'node:os'
import { join } from 'node:path'

import { install } from '../../tools/debian.mjs'

/** Node.js dies under an older one, such as that of Debian 12. */
const OLDEST_WINE = 10
const RELEASE = 'trixie'
/** A small Debian with its Wine, 1.5 GB, kept for the next run. */
const SYSTEM = join(homedir(), '.cache', `orbelane-wine-${RELEASE}`)

type Command = [program: string, args: string[]]

/** How a command of Wine is run here: by this machine's own, else by one that is made once. */
export function withWine(): (program: string, ...args: string[]) => Command {
  const { stdout } = spawnSync('wine', ['--version'], { encoding: 'utf8' })
  if (Number(/^wine-(\d+)/.exec(stdout)?.[1]) >= OLDEST_WINE) {
    return (program, ...args) => [program, args]
  }
  if (process.getuid?.() !== 0) {
    throw new Error(`This needs Wine ${OLDEST_WINE} or later, or root to make one.`)
  }
  if (!existsSync(SYSTEM)) makeSystem()
  return (...command) => inside(SYSTEM, command)
}

function makeSystem(): void {
  console.log(`Making ${SYSTEM}…`)
  install(['debootstrap'])
  const unfinished = `${SYSTEM}.part`
  rmSync(unfinished, { recursive: true, force: true })
  mkdirSync(unfinished, { recursive: true })

  // It reaches Debian as this machine's own apt does.
  const [source] = run('apt-get', ['indextargets', '--format=$(REPO_URI)', 'Label: Debian']).split(
    '\n',
  )
  if (!source) throw new Error(`This is no Debian: install Wine ${OLDEST_WINE} or later.`)
  const options = run('apt-config', ['dump']).match(/^Acquire::(Check-|https?::).*\n/gm) ?? []

  run('unshare', ['--mount', 'debootstrap', '--variant=minbase', RELEASE, unfinished, source])
  writeFileSync(join(unfinished, 'etc/apt/apt.conf.d/99machine'), options.join(''))
  for (const order of ['update', 'install -y --no-install-recommends wine wine64', 'clean']) {
    run(...inside(unfinished, ['apt-get', ...order.split(' ')]))
  }
  // Without it, Wine leaves a folder in the temporary one at every run.
  mkdirSync(join(unfinished, 'run/user/0'), { recursive: true })
  renameSync(unfinished, SYSTEM)
}

/** It shares the temporary folder with this machine. Its mounts are its own, and end with it. */
function inside(system: string, command: string[]): Command {
  const script = `system=$1 shared=$2; shift 2
    mkdir -p "$system$shared"
    for folder in /proc /sys /dev "$shared"; do mount --rbind "$folder" "$system$folder"; done
    exec chroot "$system" "$@"`
  return ['unshare', ['--mount', 'sh', '-ec', script, 'sh', system, tmpdir(), ...command]]
}

const run = (program: string, args: string[]) =>
  execFileSync(program, args, {
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    encoding: 'utf8',
    stdio: 'pipe',
  })
