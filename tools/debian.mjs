import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'

/**
 * Installs what is missing where that is possible: on Debian or Ubuntu, as root.
 * @param {string[]} packages
 */
export function install(packages) {
  if (packages.length === 0 || process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return
  console.log(`Installing ${packages.join(', ')}…`)
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  for (const order of [['update'], ['install', '-y', '--no-install-recommends', ...packages]]) {
    spawnSync('apt-get', order, { env, stdio: ['ignore', 'ignore', 'inherit'] })
  }
}
