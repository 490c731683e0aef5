/** Finds the driver for WebKit, the browser engine of iPhones, and installs it on Debian if it runs as root. */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { installPackages } from './debian.ts'

const packages = ['webkit2gtk-driver', 'xvfb', 'python3-gi', 'gir1.2-webkit2-4.1']
const isInstalled = () =>
  ['WebKitWebDriver', 'Xvfb'].every(program => existsSync(`/usr/bin/${program}`)) &&
  spawnSync('/usr/bin/python3', ['-c', 'import gi; gi.require_version("WebKit2", "4.1")']).status === 0

if (!isInstalled()) installPackages(...packages)
if (!isInstalled()) {
  console.error(`The tour in WebKit needs its libraries for Linux (Debian: apt-get install ${packages.join(' ')}).`)
  process.exit(1)
}
