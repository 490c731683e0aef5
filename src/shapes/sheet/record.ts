/** From a card to the page of its record. The list hands the record over; whoever comes by a link has it loaded. */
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

/** The record that the page's query names. `load` asks for those among which it is. */
export const loadRecord =
  (key: HandedKey, load: (at: PageContext) => Promise<Listed<AnyRecord>>) =>
  async (at: PageContext): Promise<AnyRecord | undefined> => {
    const { Item_ID } = at.query
    return handed<AnyRecord>(key, Item_ID) ?? rowsOf(await load(at)).find(({ ID }) => ID === Item_ID)
  }
