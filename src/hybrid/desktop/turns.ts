/** Answers may come in another order than the questions: only the last question counts. */
export function createTurns() {
  let last = 0
  return {
    /** Begins a question, and answers how to ask later whether it is still the last one. */
    begin(): () => boolean {
      const turn = ++last
      return () => turn === last
    }
  }
}
export type Turns = ReturnType<typeof createTurns>
