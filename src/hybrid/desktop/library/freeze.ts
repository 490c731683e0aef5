/** Sticky headers and first columns for wide tables. */
import './freeze.css'

/** Keeps the head of a table visible while it is scrolled. */
export const fixedThead = (table: HTMLTableElement): void => table.tHead?.classList.add('frozen-head')

/** Makes the first columns sticky, and resets the others. `columns` contains the cells of each column from the left. */
function freeze(columns: readonly (readonly HTMLElement[])[], count: number): void {
  let left = 0
  for (const [place, cells] of columns.entries()) {
    for (const cell of cells) {
      cell.classList.toggle('fixed-cell', place < count)
      cell.classList.toggle('last', place === count - 1)
      cell.style.left = place < count ? `${left}px` : ''
    }
    left += cells[0]?.offsetWidth ?? 0
  }
}

/** Keeps the first columns of a table visible while it is scrolled. */
export const fixedTable = (table: HTMLTableElement, count = 0): void =>
  void setTimeout(() => {
    const rows = [...table.rows]
    freeze(
      [...(rows[0]?.cells ?? [])].map((_, place) => rows.flatMap(({ cells }) => cells[place] ?? [])),
      count
    )
  })

/** Does the same as `fixedTable` for other elements, whose attribute `col` is the number of their column. */
export const fixedTable2 = (table: HTMLElement, count = 0): void =>
  void setTimeout(() => {
    const columns: HTMLElement[][] = []
    for (const cell of table.querySelectorAll<HTMLElement>('[col]')) {
      const place = Number(cell.getAttribute('col'))
      columns[place] ??= []
      columns[place].push(cell)
    }
    freeze(
      Array.from(columns, cells => cells ?? []),
      count
    )
  })
