/** The test projects. Not in vite.config.ts, which `npm start` reads: an installation without development packages has no Vitest. */
import { defineConfig } from 'vitest/config'
import app from './vite.config.ts'

// Tests run in the time zone of the app's users.
if (process.env.VITEST) process.env.TZ = 'Asia/Shanghai'

/** The default limits are too short for a busy machine. */
const patient = { testTimeout: 180_000, hookTimeout: 180_000, expect: { poll: { timeout: 30_000 } } }

/** Tests that replace modules run isolated. All others share their modules, which makes them fast. */
const alone = 'src/**/*.alone.test.ts'

export default defineConfig({
  ...app,
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'app',
          include: ['src/**/*.test.ts'],
          exclude: [alone],
          environment: 'happy-dom',
          pool: 'threads',
          isolate: false,
          setupFiles: ['tests/unit.ts'],
          ...patient
        }
      },
      {
        extends: true,
        test: { name: 'alone', include: [alone], environment: 'happy-dom', ...patient }
      },
      {
        extends: true,
        test: { name: 'server', include: ['server/**/*.test.ts', 'scripts/**/*.test.ts'], environment: 'node', ...patient }
      },
      {
        extends: true,
        test: { name: 'viewer', include: ['tests/viewer/**/*.test.ts'], environment: 'node', ...patient }
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['tests/*.test.ts'],
          environment: 'node',
          globalSetup: ['tests/server.ts'],
          setupFiles: ['tests/failed.ts'],
          ...patient
        }
      },
      {
        extends: true,
        test: {
          name: 'installed',
          include: ['tests/installed/*.test.ts', 'tests/{app,approvals-detail,documents,home,models,records-supervision,unsaved}.test.ts'],
          environment: 'node',
          globalSetup: ['tests/server.ts'],
          setupFiles: ['tests/failed.ts', 'tests/installed/skipped.ts'],
          ...patient
        }
      },
      {
        extends: true,
        test: {
          name: 'organisation',
          include: ['tests/{approvals-detail,approvals-inbox,process-cost,retries}.test.ts'],
          environment: 'node',
          globalSetup: ['tests/server.ts'],
          setupFiles: ['tests/failed.ts', 'tests/organisation/chosen.ts'],
          ...patient
        }
      },
      {
        extends: true,
        test: { name: 'webkit', include: ['tests/webkit/*.test.ts'], environment: 'node', globalSetup: ['tests/server.ts'], ...patient }
      }
    ]
  }
})
