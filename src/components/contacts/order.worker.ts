/** Sorts names by pinyin. This runs in a worker, because thousands of names would block the page. */
import { pinyin } from 'pinyin-pro'

/** Index of a name in the received list, and its letter, or "#" if it has none. */
export type Ordered = [place: number, letter: string]

const spell = (name: string): string => pinyin(name.trim(), { toneType: 'none', type: 'array', surname: 'head' }).join('')

/** Names without a letter come last. */
const compare = (a: string, b: string): number => (a < b ? -1 : Number(a > b))
const last = '{'

addEventListener('message', ({ data }: MessageEvent<string[]>) => {
  const names = data.map((name, place) => {
    const spelled = spell(name)
    const letter = /^[a-z]/i.exec(spelled)?.[0].toUpperCase()
    return { place, letter, key: (letter ?? last) + spelled }
  })
  names.sort((a, b) => compare(a.key, b.key))
  postMessage(names.map(({ place, letter = '#' }): Ordered => [place, letter]))
})
