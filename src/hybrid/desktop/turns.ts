/** Prevents race conditions: responses may arrive out of order, and only the response to the latest request is used. */
export function createTurns() {
  let last = 0
  return {
    /** Registers a request. Returns a function that tells whether it is still the latest one. */
    begin(): () => boolean {
      const turn = ++last
      return () => turn === last
    }
  }
}
export type Turns = ReturnType<typeof createTurns>
