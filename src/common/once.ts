/** While it runs, a further call does nothing: two quick clicks keep one record. */
export function once<A extends unknown[]>(run: (...given: A) => Promise<void>): (...given: A) => Promise<void> {
  let runs = false
  return async (...given) => {
    if (runs) return
    runs = true
    await run(...given).finally(() => {
      runs = false
    })
  }
}
