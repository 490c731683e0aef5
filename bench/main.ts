/** Every measure of the project, each in a process of its own. Each line says whether a limit is kept. */
import { spawnSync } from 'node:child_process'
import { fileURLToPath } from 'node:url'

for (const name of ['app', 'server', 'approvals', 'form', 'pickers', 'records', 'network', 'viewer']) {
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', fileURLToPath(new URL(`./${name}.ts`, import.meta.url))], {
    stdio: 'inherit'
  })
  if (status) process.exitCode = status
}
