/** Builds the modules that the organisation's desktop client loads into its pages: see docs/desktop.md. */
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import app from './package.json' with { type: 'json' }
import { gltfDecoderOnly } from './scripts/bundles.ts'
import { confineLook, keepFiles } from './scripts/desktop.ts'

const path = (name: string): string => fileURLToPath(new URL(name, import.meta.url))

export default defineConfig({
  plugins: [
    vue(),
    gltfDecoderOnly(),
    keepFiles(['hybrid', 'static/alert.png', 'static/common/fileTypeBig', 'static/icons', 'static/img/model/pz.jpg'])
  ],
  define: { __APP_VERSION__: JSON.stringify(app.version), 'import.meta.env.DESKTOP_STYLES': '"desktop.css"' },
  resolve: {
    alias: [
      // The library's forms are edited in place, so they don't need the app's pickers.
      { find: /^@\/forms\/(pickers|uploads|rows)\/fields\/kinds$/, replacement: path('./src/hybrid/desktop/library/fields/none.ts') },
      { find: '@', replacement: path('./src') }
    ]
  },
  css: { postcss: { plugins: [confineLook] } },
  base: './',
  build: {
    outDir: 'dist-desktop',
    copyPublicDir: false,
    target: ['chrome99', 'safari15.4'],
    cssCodeSplit: false,
    chunkSizeWarningLimit: 1500,
    rolldownOptions: {
      input: { library: path('./src/hybrid/desktop/library/index.ts'), controller: path('./src/hybrid/desktop/modelPage.ts') },
      preserveEntrySignatures: 'strict',
      output: {
        entryFileNames: '[name].js',
        chunkFileNames: '[name]-[hash].js',
        assetFileNames: ({ names: [name] }) => (name?.endsWith('.css') ? 'desktop.css' : '[name]-[hash][extname]')
      }
    }
  }
})
