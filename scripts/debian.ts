import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'

/** Installs packages if it runs as root on Debian. Does nothing elsewhere. */
export function installPackages(...packages: string[]): void {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const run = (...args: string[]) => spawnSync('apt-get', args, { stdio: ['ignore', 2, 2], env }).status === 0
  if (run('update', '-qq')) run('install', '-y', '-qq', '--no-install-recommends', ...packages)
}
