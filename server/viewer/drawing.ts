/** A drawing as the browser shows it: the plan of a storey of the demo tower, whichever file is asked for. */
import { html, raw } from 'hono/html'
import { elementsOf, type Part } from '../../scripts/models-pack'
import { tower } from '../../scripts/models-tower'

/**
 * Builds an HTML page around an SVG plan drawn from the tower model. Parts, storeys and grid axes
 * are prepared once, when the module loads. Each call then picks a storey from the text it is
 * given and joins that storey's shapes to the shared axes. Coordinates keep the model's units, and
 * y is flipped against `depth`.
 */
const [width, depth, margin] = [42_000, 24_000, 7000]
const parts = tower.meshes.flatMap(mesh => mesh.parts)
const storeys = [...new Set(parts.map(({ storey }) => storey))]

/** The names of drawings differ; so do the storeys that they show. */
const storeyOf = (name: string): string =>
  storeys[[...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % storeys.length] as string

const looks: Record<string, string> = { 剪力墙: 'wall', 结构柱: 'column', 幕墙: 'front' }

/** North is up, and y grows downwards on paper. */
const rectangle = ({ kind, at: [x, y], size: [wide, high] }: Pick<Part, 'kind' | 'at' | 'size'>): string =>
  looks[kind] ? `<rect class="${looks[kind]}" x="${x}" y="${depth - y - high}" width="${wide}" height="${high}"/>` : ''

function columns(storey: string): string {
  const copies = new Map(tower.copies?.flatMap(({ to }) => to.map(({ id, by }) => [id, by])))
  return elementsOf(tower)
    .filter(element => element.kind === '结构柱' && element.storey === storey)
    .map(({ id }) => {
      // Elements without an entry in `copies` are drawn around the origin.
      const [x = 0, y = 0] = copies.get(id) ?? []
      // The offset is the column's centre, so half of 600 is subtracted: an offset of [6000, 0]
      // covers x from 5700 to 6300.
      return rectangle({ kind: '结构柱', at: [x - 300, y - 300, 0], size: [600, 600, 0] })
    })
    .join('')
}

const axes = (tower.grid?.[0]?.axes ?? [])
  .map(({ name, from: [x1, y1], to: [x2, y2] }) => {
    // The circle's centre lies one radius beyond the axis's end, so that they just touch.
    // `Math.sign` gives 0 for the direction in which an axis doesn't run.
    const [x, y] = [x2 + Math.sign(x2 - x1) * 1200, depth - y2 - Math.sign(y2 - y1) * 1200]
    const line = `<path class="axis" d="M${x1} ${depth - y1}L${x2} ${depth - y2}"/>`
    return `${line}<circle cx="${x}" cy="${y}" r="1200"/><text x="${x}" y="${y + 500}">${name}</text>`
  })
  .join('')

/**
 * Only the shapes built here go through `raw`; `name` and `file` must stay outside it, so that
 * `html` escapes them.
 */
export function drawingPage(name: string, file: string) {
  const storey = storeyOf(file || name)
  const drawn =
    parts
      .filter(part => part.storey === storey)
      .map(rectangle)
      .join('') + columns(storey)
  // The extra 6000 holds the captions: the view ends at y 37000, below their baselines at 32500
  // and 35000.
  const view = [-margin, -margin, width + 2 * margin, depth + 2 * margin + 6000]
  return html`<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1, user-scalable=no">
    <title>${name || '图纸'}</title>
    <link rel="stylesheet" href="/DOZuziz/drawing/drawing.css">
  </head>
  <body>
    <svg viewBox="${view.join(' ')}">
      ${raw(axes + drawn)}
      <text class="title" x="${width / 2}" y="${depth + margin + 1500}">${name}</text>
      <text x="${width / 2}" y="${depth + margin + 4000}">1:100　${file}</text>
    </svg>
    <script type="module" src="/DOZuziz/drawing/drawing.js"></script>
  </body>
</html>`
}
