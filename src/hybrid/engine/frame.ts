/** Work of one display frame: gets the milliseconds since the frame before, answers whether it needs another. */
export type Step = (elapsed: number) => boolean

/** The one animation-frame loop of a viewer. It runs only while there is something to do: a still picture costs nothing. */
export interface Frame {
  /** Draws the scene at the next display frame, once, however often it is asked for. */
  request(): void
  /** Draws the scene at once, for whoever reads the canvas right after. */
  renderNow(): void
  /** Runs the step at every display frame until it answers false. A step that already runs is not added again. */
  run(step: Step): void
  stop(step: Step): void
  /** Calls the hook after every picture. */
  onDrawn(hook: () => void): void
}

/** Animations don't jump ahead when the app comes back from the background. */
const LONGEST = 500

export function createFrame(draw: () => void, signal: AbortSignal): Frame {
  const steps = new Set<Step>()
  const hooks: (() => void)[] = []
  let dirty = false
  let waiting = 0
  let last = 0

  const wake = (): void => {
    if (!signal.aborted) waiting ||= requestAnimationFrame(tick)
  }

  function tick(now: number): void {
    waiting = 0
    const elapsed = last ? Math.min(now - last, LONGEST) : 0
    for (const step of steps) if (!step(elapsed)) steps.delete(step)
    if (dirty) renderNow()
    last = steps.size ? now : 0
    if (steps.size) wake()
  }

  function renderNow(): void {
    dirty = false
    draw()
    for (const hook of hooks) hook()
  }

  signal.addEventListener('abort', () => cancelAnimationFrame(waiting))

  return {
    request() {
      dirty = true
      wake()
    },
    renderNow,
    run(step) {
      steps.add(step)
      wake()
    },
    stop: step => void steps.delete(step),
    onDrawn: hook => void hooks.push(hook)
  }
}
