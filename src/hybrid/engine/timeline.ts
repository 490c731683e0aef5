/** One stretch of a movement. `update` gets its progress, 0 to 1; an endless one (`duration: Infinity`) always gets 0. */
export interface Leg {
  duration: number
  delay?: number
  update(share: number): void
  end?(): void
}

/** Movements by owner ("camera", "clip" …): a new one takes the place of its owner's last, so that no two pull at one thing. */
export interface Timeline {
  /** Plays the legs one after the other. */
  play(owner: string, legs: Leg[]): void
  pause(owner: string): void
  resume(owner: string): void
  clear(owner: string): void
  /** Moves everything on; answers whether anything still moves. */
  advance(elapsed: number): boolean
}

interface Track {
  legs: Leg[]
  time: number
  paused: boolean
}

/** `wake` is called whenever something starts to move. */
export function createTimeline(wake: () => void): Timeline {
  const tracks = new Map<string, Track>()

  const setPaused = (owner: string, paused: boolean): void => {
    const track = tracks.get(owner)
    if (track) track.paused = paused
    if (!paused) wake()
  }

  /** Time left over from one leg goes to the next one, so that a slow frame doesn't stretch the whole. */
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
    clear: owner => void tracks.delete(owner),
    advance(elapsed) {
      for (const [owner, track] of tracks) if (!track.paused) move(owner, track, elapsed)
      return [...tracks.values()].some(track => !track.paused)
    }
  }
}
