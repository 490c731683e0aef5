/** Plugins for the build of the desktop library, whose pages belong to somebody else. */
import { cpSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { AtRule, Container, Document, Plugin as StylePlugin } from 'postcss'
import type { Plugin } from 'vite'

/** The layers of the app's look, the weakest first; what stands in none of them wins. */
const layers = ['base', 'vant']

/** Matches what the library draws. An id for each layer makes the later ones win, and all of them over the styles of the page. */
const withinLook = (strength: number): string => `:is(.desk-look, .desk-look${'#desk-look'.repeat(strength)})`

const layerOf = (node: Container | Document | undefined): string | undefined => {
  if (!node) return
  const { name, params } = node as AtRule
  return name === 'layer' ? params : layerOf(node.parent)
}

/**
 * Confines the app's look, and the styles of its components and viewer, to what the library draws, whose root takes the place of the page's. Neither
 * changes the other: the page keeps its own look. What the library offers for tables and icons of the page applies there.
 */
export const confineLook: StylePlugin = {
  postcssPlugin: 'confine-look',
  Once(root) {
    if (!/\/(look|vant|scene|engine)\/|\.vue/.test(root.source?.input.file ?? '')) return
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

/** Keeps the pictures and files that the library needs beside it, wherever that is. */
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
