/** Reads the rows of spreadsheets. */
import { strFromU8, unzipSync } from 'fflate'
import { host, type SheetReader } from './host'
import { M_error } from './messages'
import { chosenFile } from './requests'

/** Finds elements by their name, regardless of the namespace prefix. */
const all = (within: Document | Element, name: string): Element[] => [...within.querySelectorAll(name)]
const textOf = (within: Element, name: string): string =>
  all(within, name)
    .map(({ textContent }) => textContent)
    .join('')

/** Returns the column index of a cell, such as 27 for "AB12". Files without empty cells may omit the cell's position. */
const columnOf = (place: string | null): number | undefined =>
  place ? [...place.replaceAll(/\d/g, '')].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1 : undefined

type Value = string | number | boolean | undefined
function valueIn(cell: Element, shared: readonly string[]): Value {
  const type = cell.getAttribute('t')
  if (type === 'inlineStr') return textOf(cell, 't')
  const written = textOf(cell, 'v')
  if (type === 's') return shared[Number(written)]
  if (type === 'b') return written === '1'
  return written === '' || type === 'str' || type === 'e' ? written : Number(written)
}

/** Reads the first sheet of a workbook (.xlsx). The first row names the fields. */
export const readSheet: SheetReader = async file => {
  const parts = unzipSync(new Uint8Array(await file.arrayBuffer()), {
    filter: ({ name }) => name.startsWith('xl/') && /\.(xml|rels)$/.test(name)
  })
  const read = (path: string): Document =>
    new DOMParser().parseFromString(strFromU8(parts[path] ?? new Uint8Array()) || '<none/>', 'text/xml')

  const [first] = all(read('xl/workbook.xml'), 'sheet')
  const link = [...(first?.attributes ?? [])].find(({ name }) => name.endsWith(':id'))?.value
  const target = all(read('xl/_rels/workbook.xml.rels'), 'Relationship')
    .find(one => one.getAttribute('Id') === link)
    ?.getAttribute('Target')
  if (!target) throw new Error('The workbook has no sheet')

  // Remove phonetic hints, which are beside the text.
  const shared = all(read('xl/sharedStrings.xml'), 'si').map(text => {
    for (const hint of all(text, 'rPh')) hint.remove()
    return textOf(text, 't')
  })
  const [head, ...rows] = all(read(target.startsWith('/') ? target.slice(1) : `xl/${target}`), 'row').map(
    row => new Map(all(row, 'c').map((cell, next) => [columnOf(cell.getAttribute('r')) ?? next, valueIn(cell, shared)]))
  )
  return rows
    .map(row => [...row].filter(([column, value]) => value !== '' && value !== undefined && head?.get(column)))
    .filter(cells => cells.length)
    .map(cells => Object.fromEntries(cells.map(([column, value]) => [head?.get(column), value])))
}

/** Reads the spreadsheet that is chosen in an input, by the element's ID. The first row names the fields. */
export async function ExcelToJson(id: string): Promise<Record<string, unknown>[]> {
  const file = chosenFile(id)
  try {
    return await (host.readSheet ?? readSheet)(file)
  } catch (error) {
    M_error('无法读取该表格')
    throw error
  }
}
