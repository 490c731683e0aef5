/** Keeps heads and first columns of wide tables in sight. */
import './freeze.css'

export const fixedThead = (table: HTMLTableElement): void => table.tHead?.classList.add('frozen-head')

/** Cells by their columns, which stand side by side from the left. Frees those that aren't among the first any more. */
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

/** Freezes the first columns of a table as soon as it is drawn; none with 0. */
export const fixedTable = (table: HTMLTableElement, count = 0): void =>
  void setTimeout(() => {
    const rows = [...table.rows]
    freeze(
      [...(rows[0]?.cells ?? [])].map((_, place) => rows.flatMap(({ cells }) => cells[place] ?? [])),
      count
    )
  })

/** The same for a table of other elements, whose attribute `col` tells their column. */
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
