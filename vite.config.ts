import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import vue from '@vitejs/plugin-vue'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import app from './package.json' with { type: 'json' }
import { bundles, fontFiles } from './scripts/bundles.ts'

const path = (name: string): string => fileURLToPath(new URL(name, import.meta.url))

/** Serves the API inside Vite's development server, so that one command runs both. */
const api = (): Plugin => ({
  name: 'api',
  configureServer(vite) {
    vite.middlewares.use((req, res, next) => {
      vite
        .ssrLoadModule('/server/app.ts')
        .then(({ app, serves }) => (serves(req.url) ? getRequestListener(app.fetch)(req, res) : next()))
        .catch(next)
    })
  }
})

// Tests run where the app's users are.
if (process.env.VITEST) process.env.TZ = 'Asia/Shanghai'

/** A busy machine makes tests slow, not wrong. */
const patient = { testTimeout: 180_000, hookTimeout: 180_000, expect: { poll: { timeout: 30_000 } } }

/** Tests that replace modules: those of the others are shared, which makes them fast. */
const alone = 'src/**/*.alone.test.ts'

export default defineConfig({
  plugins: [vue(), api(), fontFiles()],
  define: {
    __APP_VERSION__: JSON.stringify(app.version),
    __ANDROID_PUSH__: existsSync(path('./android/app/google-services.json'))
  },
  resolve: { alias: { '@': path('./src') } },
  server: { host: process.env.HOST ?? '127.0.0.1', port: Number(process.env.PORT ?? 5173) },
  build: {
    // The oldest web views that know all of the styles
    target: ['chrome99', 'safari15.4'],
    chunkSizeWarningLimit: 1500,
    rolldownOptions: {
      input: ['index.html', 'hybrid/model.html', 'hybrid/timeline.html'].map(path),
      output: { codeSplitting: bundles }
    }
  },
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
          include: ['tests/installed/*.test.ts'],
          environment: 'node',
          globalSetup: ['tests/server.ts'],
          setupFiles: ['tests/failed.ts'],
          ...patient
        }
      },
      {
        extends: true,
        test: { name: 'webkit', include: ['tests/webkit/*.test.ts'], environment: 'node', ...patient }
      }
    ]
  }
})
