/** Whose records a page shows: what its query names, else the chosen project and the menu entry opened last. */
import type { Received } from '@/runtime/address'
import { usePage } from '@/runtime/page'
import { chosen } from '@/store/chosen'
import { menuDetail } from '@/store/keys'

export interface Place {
  projectID: string
  /** The menu entry's token, by which some areas part their records. */
  NavToken: string
  /** The name of the menu entry. */
  name: string
  query: Received
}

const first = (query: Received, ...keys: string[]) => keys.map(key => query[key]).find(Boolean)

/** `listed`: the page was opened by a menu entry, whose `ID` is the project's; in a detail it is the record's. */
export function usePlace(listed = false): Place {
  const { query } = usePage()
  return {
    projectID: first(query, 'proId', 'projectID', 'ProjectID', 'ProjectInfo_ID', ...(listed ? ['ID'] : [])) ?? chosen.project?.ID ?? '',
    NavToken: first(query, 'NavToken', 'navToken', 'navtoken') ?? menuDetail.value?.Token ?? '',
    name: first(query, 'Name') ?? menuDetail.value?.Name ?? '',
    query
  }
}

export const recordID = (query: Received): string => first(query, 'itemId', 'childrenID', 'ID') ?? ''
