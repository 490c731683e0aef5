/** The files that people get: the app on phones, and the library of the desktop client. */
import { execFile } from 'node:child_process'
import { cpSync, mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'

const places = {
  android: { folder: 'android/app/src/main/assets/public', config: 'vite.config.ts' },
  ios: { folder: 'ios/App/App/public', config: 'vite.config.ts' },
  desktop: { folder: 'dist-desktop', config: 'vite.desktop.config.ts' }
}
export type Place = keyof typeof places

/**
 * Returns a new folder with a copy of the files. `.ci/run` sets `PREBUILT`, because it has just built them. Otherwise they are built now, so
 * that no test tries an old build.
 */
export async function getDelivered(place: Place): Promise<string> {
  const { folder, config } = places[place]
  const copy = mkdtempSync(join(tmpdir(), `${place}-`))
  if (process.env.PREBUILT) cpSync(folder, copy, { recursive: true })
  else {
    const options = ['build', '--config', config, '--outDir', copy, '--logLevel', 'warn']
    await promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', ...options], {
      env: { ...process.env, NODE_ENV: 'production' }
    })
  }
  return copy
}
