/** Finds the driver for WebKit, the browser engine of iPhones, and installs it on Debian if it runs as root. */
import { existsSync } from 'node:fs'
import { installPackages } from './debian.ts'

const isInstalled = () => ['WebKitWebDriver', 'Xvfb'].every(program => existsSync(`/usr/bin/${program}`))

if (!isInstalled()) installPackages('webkit2gtk-driver', 'xvfb')
if (!isInstalled()) {
  console.error('The tour in WebKit needs its driver for Linux (Debian: apt-get install webkit2gtk-driver xvfb).')
  process.exit(1)
}
