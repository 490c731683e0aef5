/** Runs all benchmarks, each in its own process. Each line shows a measure with its limit. Fails if a limit is exceeded. */
import { spawnSync } from 'node:child_process'
import { fileURLToPath } from 'node:url'

for (const name of ['app', 'server', 'approvals', 'form', 'pickers', 'records', 'network', 'viewer']) {
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', fileURLToPath(new URL(`./${name}.ts`, import.meta.url))], {
    stdio: 'inherit'
  })
  if (status) process.exitCode = status
}
