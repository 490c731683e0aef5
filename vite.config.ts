import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import app from './package.json' with { type: 'json' }
import { bundles, fontFiles, gltfDecoderOnly } from './scripts/bundles.ts'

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

/** The files that configure the push service of each platform. */
const pushFiles = { android: 'android/app/google-services.json', ios: 'ios/App/App/App.entitlements' }
const configuresPush = (file: string): boolean =>
  existsSync(path(file)) && /project_id|aps-environment/.test(readFileSync(path(file), 'utf8'))

export default defineConfig({
  plugins: [vue(), api(), fontFiles(), gltfDecoderOnly()],
  define: {
    __APP_VERSION__: JSON.stringify(app.version),
    __PUSH_PLATFORMS__: JSON.stringify(Object.entries(pushFiles).flatMap(([platform, file]) => (configuresPush(file) ? platform : [])))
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
  }
})
