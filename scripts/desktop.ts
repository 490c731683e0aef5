/** Plugins for the build of the desktop library, which runs in pages with their own styles. */
import { cpSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { AtRule, Container, Document, Plugin as StylePlugin } from 'postcss'
import { normalizePath, type Plugin } from 'vite'

/** The cascade layers of the app's styles, the weakest first. Styles without a layer override both. */
const layers = ['base', 'vant']

/**
 * Matches the elements of the library. Each layer gets one more ID selector, so that it overrides the previous one, and all override the
 * page's styles.
 */
const withinLook = (strength: number): string => `:is(.desk-look, .desk-look${'#desk-look'.repeat(strength)})`

const layerOf = (node: Container | Document | undefined): string | undefined => {
  if (!node) return
  const { name, params } = node as AtRule
  return name === 'layer' ? params : layerOf(node.parent)
}

/**
 * Limits the styles of the app, its components and the viewer to the elements of the library, whose root element replaces `:root`. The
 * page's own elements keep their styles, except for the tables and icons that the library provides for them.
 */
export const confineLook: StylePlugin = {
  postcssPlugin: 'confine-look',
  Once(root) {
    if (!/\/(look|vant|scene|engine)\/|\.vue/.test(normalizePath(root.source?.input.file ?? ''))) return
    root.walkRules(rule => {
      if (/keyframes$/.test((rule.parent as AtRule).name ?? '')) return
      const within = withinLook(1 + (layers.indexOf(layerOf(rule.parent) ?? '') + 1 || layers.length + 1))
      rule.selectors = rule.selectors.map(selector => {
        const inside = selector.replace(/^(:root|html|body)+/, within)
        return inside === selector ? `${within} ${selector}` : inside
      })
    })
    root.walkAtRules('layer', layer => void layer.replaceWith(layer.nodes ?? []))
  }
}

const publicFolder = fileURLToPath(new URL('../public', import.meta.url))
const folder = 'import.meta.url.replace(/[^/]*$/, "")'

/** Copies the images and files of the library beside it, and makes their URLs relative to it. */
export const keepFiles = (names: string[]): Plugin => {
  let out = ''
  return {
    name: 'keep-files',
    enforce: 'post',
    configResolved({ build }) {
      out = build.outDir
    },
    transform: (code, id) =>
      /\.(ts|vue)(\?|$)/.test(id)
        ? code
            .replaceAll(/(['"])\/(static\/[^'"]+)\1/g, `(${folder} + "$2")`)
            .replaceAll('`/static/', `\`\${${folder}}static/`)
            .replaceAll('import.meta.env.BASE_URL', folder)
        : undefined,
    writeBundle() {
      for (const name of names) cpSync(`${publicFolder}/${name}`, `${out}/${name}`, { recursive: true })
    }
  }
}
