/** What the cards of the dashboards are made of. */
import { type FunctionalComponent, h } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import Chart from '@/components/Chart.vue'
import Dynamic from '@/components/charts/dynamic.vue'
import { loadPosts } from '@/components/charts/projectFigures'
import Money from '@/components/parts/Money.vue'
import { readPost } from '@/entities/dynamic'

interface CardContext {
  project: string
  /** The title of the card. */
  name: string
  /** Its settings. */
  settings: Record<string, unknown>
}
export interface Card {
  /** Loads the data. If it resolves to `undefined` or an empty list, the card shows that it has no data. */
  load(context: CardContext): Promise<unknown> | unknown
  // biome-ignore lint/suspicious/noExplicitAny: each component accepts the response of its own request
  component: any
  /** Whether the settings contain anything to show. */
  has?(settings: Record<string, unknown>): unknown
}

/** Defines a card. The component must accept the response of the request. */
export const card = <D>(
  load: (context: CardContext) => Promise<D | undefined>,
  component: FunctionalComponent<{ barData: D }> | object
): Card => ({
  load,
  component
})
export const chart =
  <D>(option: (data: D) => Record<string, unknown>): FunctionalComponent<{ barData: D }> =>
  ({ barData }) =>
    h(Chart, { option: option(barData) })
/** Shows a setting as it is. */
export const setting = (key: string, component: object): Card => ({
  has: settings => (Array.isArray(settings[key]) ? settings[key].length : settings[key]),
  load: ({ settings }) => (Array.isArray(settings[key]) ? settings[key][0] : settings[key]),
  component
})

/** The cards show errors themselves. */
export const quiet = { quiet: true }
export const inProject = ({ project }: CardContext) => ({ ProjectInfo_ID: project })

/** The number of posts on a card. Some servers ignore `take`, and return all records. */
const latest = 10
/** Returns the latest records as posts. `time` and `text` are the fields with their date and content. */
export const posts = (rows: readonly AnyRecord[], time: string, text: string) =>
  rows.slice(0, latest).map(row => readPost({ ...row, CreatedTime: row[time], Content: row[text] }))
export const feed = (category: string) => card(({ project }) => loadPosts(project, category), Dynamic)
export const records = (load: (place: { ProjectInfo_ID: string }, options: object) => Promise<AnyRecord[]>, time: string, text: string) =>
  card(async at => posts(await load(inProject(at), quiet), time, text), Dynamic)

export const share = (part: number, whole: number): number => (whole ? part / whole : 0)
export const headline = (text: string, yuan: number) =>
  h('dl', { class: 'figures' }, h('div', [h('dt', text), h('dd', h(Money, { value: yuan }))]))

/** Returns `undefined` for a response without the required field, so that the card shows that it has no data. */
export async function filled<A extends object>(request: Promise<A>, field: keyof A): Promise<A | undefined> {
  const answer = await request
  return [answer[field] ?? []].flat().length ? answer : undefined
}
