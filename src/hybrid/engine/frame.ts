/** Work for each animation frame. Gets the milliseconds since the previous frame, and returns whether it needs another one. */
export type Step = (elapsed: number) => boolean

/** The viewer's only animation-frame loop. It runs only while there is something to do, so a still view costs nothing. */
export interface Frame {
  /** Renders the scene in the next animation frame. Several requests cause one rendering. */
  request(): void
  /** Renders the scene synchronously, so that the caller can read the canvas. */
  renderNow(): void
  /** Runs the step in every animation frame until it returns `false`. A step that is already running isn't added again. */
  run(step: Step): void
  stop(step: Step): void
  /** Calls the hook after every rendering. */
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
