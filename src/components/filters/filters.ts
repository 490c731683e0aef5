/** An active filter of a list. */
export interface ActiveFilter {
  text: string
  drop(): void
}

export function dropAll(filters: readonly ActiveFilter[]): void {
  for (const { drop } of filters) drop()
}
