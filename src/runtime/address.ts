/** Routes of pages with their query: "/pages/tab/tab?tab=my". Values are encoded here and nowhere else, so a name with "&" is harmless. */

export type Query = Record<string, string | number | boolean | null | undefined>
/** The query of an open page. All values are text, because they come from the URL. */
export type PageQuery = Record<string, string>

const text = (query: Query): [string, string][] =>
  Object.entries(query).flatMap(([key, value]) => (value === undefined || value === null ? [] : [[key, String(value)]]))

export const toPageQuery = (query: Query): PageQuery => Object.fromEntries(text(query))

/** Returns the value of the first key that the query contains: pages name the same value differently. */
export const first = (query: PageQuery, ...keys: string[]): string | undefined => keys.map(key => query[key]).find(Boolean)

export function pageAddress(path: string, query: Query = {}): string {
  // Pages of servers and of the desktop client read a "+" as a plus, not as a space.
  const pairs = new URLSearchParams(text(query)).toString().replaceAll('+', '%20')
  return pairs ? `${path}?${pairs}` : path
}

export function readAddress(address: string): { path: string; query: PageQuery } {
  const [path = '', ...rest] = address.split('?')
  return { path: path.startsWith('/') ? path : `/${path}`, query: Object.fromEntries(new URLSearchParams(rest.join('?'))) }
}
