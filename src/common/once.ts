/** Wraps a function so that calls while it is running do nothing. This way, a double tap creates only one record. */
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
