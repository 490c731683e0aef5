import { computed, shallowRef, watchEffect } from 'vue'
import { nextFrame } from '../steps'
import type { Row, ShownList } from './pagedList'

/** A list that is loaded as a whole needs no `more`. */
type LoadedList<T extends Row> = Omit<ShownList<T>, 'pages' | 'more' | 'count'> & Partial<Pick<ShownList<T>, 'more'>>

/** The number of pages that are rendered before the user scrolls. */
const firstPages = 8

/**
 * Returns a list whose rows are loaded at once, but rendered in pages of `size`: the first ones frame by frame, so that the app responds
 * to taps in between, and the others as the user scrolls.
 */
export function inSteps<T extends Row>(list: LoadedList<T>, size: number): ShownList<T> {
  const rendered = shallowRef(1)
  const isCut = () => rendered.value * size < list.rows.length
  watchEffect(async () => {
    if (rendered.value >= firstPages || !isCut()) return
    await nextFrame()
    rendered.value++
  })
  /** Unchanged pages keep their list, so that they aren't rendered again. */
  let last: (readonly T[])[] = []
  const pages = computed(() => {
    const now = Array.from({ length: Math.min(rendered.value, Math.ceil(list.rows.length / size)) }, (_, i) => {
      const page = list.rows.slice(i * size, (i + 1) * size)
      const old = last[i]
      return old?.length === page.length && page.every((row, n) => row === old[n]) ? old : page
    })
    last = now
    return now
  })
  return {
    get pages() {
      return pages.value
    },
    get rows() {
      return list.rows
    },
    get count() {
      return list.state === 'end' ? list.rows.length : undefined
    },
    get state() {
      return list.state === 'end' && isCut() ? 'more' : list.state
    },
    get denial() {
      return list.denial
    },
    reload: list.reload,
    async more() {
      if (isCut()) rendered.value++
      else await list.more?.()
    }
  }
}
