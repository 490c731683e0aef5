/**
 * Returns the record whose fields the totals above a list show: the totals that the server has sent, and the loaded `rows`.
 * Reading `rows` throws if the list is paginated, because a sum over the rows loaded so far would grow while the user scrolls.
 */
export const totalsOf = <R>(sent: object | undefined, rows: readonly R[], pageSize = Number.POSITIVE_INFINITY) => ({
  ...sent,
  get rows(): readonly R[] {
    if (Number.isFinite(pageSize)) throw new TypeError('Totals over a paginated list need `load`; only a whole list has all `rows`.')
    return rows
  }
})
