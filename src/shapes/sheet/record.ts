/** Opens the page of a record from its card. The list passes the record on; a page that was opened by a link loads it. */
import { type AnyRecord, type Listed, rowsOf } from '@/api/endpoint'
import type { Query } from '@/runtime/address'
import { openPage } from '@/runtime/stack'
import { type HandedKey, handed, handOver } from '@/store/handed'
import { type PageContext, projectQuery } from '../pageContext'

export const openRecord =
  (key: HandedKey, path: string, more?: (record: AnyRecord) => Query) =>
  (record: AnyRecord, at: PageContext): void => {
    handOver(key, record)
    openPage(path, { ...projectQuery(at), Item_ID: record.ID, ...more?.(record) })
  }

/** Returns the record that the page's query names: the one that the list has passed, otherwise it is searched in the rows from `load`. */
export const loadRecord =
  (key: HandedKey, load: (at: PageContext) => Promise<Listed<AnyRecord>>) =>
  async (at: PageContext): Promise<AnyRecord | undefined> => {
    const { Item_ID } = at.query
    return handed<AnyRecord>(key, Item_ID) ?? rowsOf(await load(at)).find(({ ID }) => ID === Item_ID)
  }
