/** Prevents race conditions: responses may arrive out of order, and only the response to the latest request is used. */
export function createTurns() {
  let last = 0
  /** For a request beside the latest one. Returns a function that tells whether no other has been registered since. */
  function join(): () => boolean {
    const turn = last
    return () => turn === last
  }
  return {
    join,
    /** Registers a request. Returns a function that tells whether it is still the latest one. */
    begin(): () => boolean {
      last++
      return join()
    }
  }
}
export type Turns = ReturnType<typeof createTurns>
