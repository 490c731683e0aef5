/** A part of an animation. `update` gets its progress from 0 to 1, or always 0 if it is endless (`duration: Infinity`). */
export interface Leg {
  duration: number
  delay?: number
  update(share: number): void
  end?(): void
}

/** Animations by owner ("camera", "clip" …). A new animation replaces its owner's previous one, so that they don't conflict. */
export interface Timeline {
  /** Plays the parts sequentially. */
  play(owner: string, legs: Leg[]): void
  pause(owner: string): void
  resume(owner: string): void
  isPaused(owner: string): boolean
  clear(owner: string): void
  /** Advances all animations by some milliseconds. Returns whether any is still running. */
  advance(elapsed: number): boolean
}

interface Track {
  legs: Leg[]
  time: number
  paused: boolean
}

/** `wake` is called whenever an animation starts or resumes. */
export function createTimeline(wake: () => void): Timeline {
  const tracks = new Map<string, Track>()

  const setPaused = (owner: string, paused: boolean): void => {
    const track = tracks.get(owner)
    if (track) track.paused = paused
    if (!paused) wake()
  }

  /** Time left over from one part counts for the next, so that a slow frame doesn't prolong the animation. */
  function move(owner: string, track: Track, elapsed: number): void {
    track.time += elapsed
    while (tracks.get(owner) === track) {
      const [leg] = track.legs
      if (!leg) return void tracks.delete(owner)
      const time = track.time - (leg.delay ?? 0)
      if (time < 0) return
      leg.update(leg.duration > 0 ? Math.min(1, time / leg.duration) : 1)
      if (time < leg.duration || tracks.get(owner) !== track) return
      track.time = time - leg.duration
      track.legs.shift()
      leg.end?.()
    }
  }

  return {
    play(owner, legs) {
      tracks.set(owner, { legs: [...legs], time: 0, paused: false })
      wake()
    },
    pause: owner => setPaused(owner, true),
    resume: owner => setPaused(owner, false),
    isPaused: owner => !!tracks.get(owner)?.paused,
    clear: owner => void tracks.delete(owner),
    advance(elapsed) {
      for (const [owner, track] of tracks) if (!track.paused) move(owner, track, elapsed)
      return [...tracks.values()].some(track => !track.paused)
    }
  }
}
