/**
 * Adds a record once, also at a server that doesn't know idempotency keys: after a lost response, a retry first looks for the
 * record that the earlier attempt may have created.
 */
import { createEdit } from '@/entities/edit'
import { isSame } from '@/entities/merge'
import { useUser } from '@/store/user'
import { currentTime } from '@/utils/clock'
import { mayBeStored } from '@/utils/request'
import { combineFilters } from '@/utils/where'
import type { PageContext } from '../pageContext'
import type { AnyRow } from './area'
import type { Listed } from './records'

type Values = Partial<AnyRow>

/** Whether the server made this record from the values. It may have filled in further ones. */
const isMadeOf = (record: AnyRow, values: Values): boolean => {
  const typed = Object.entries(values).filter(([, value]) => value && typeof value !== 'object')
  return typed.length > 0 && typed.every(([field, value]) => isSame(value, (record as Values)[field as keyof AnyRow]))
}

/** Returns the function that adds the form's record, which may be called again after a failure. It resolves to the stored record. */
export function createAdding({ entity, api, sharedList, list }: Listed, at: PageContext): (values: Values) => Promise<AnyRow> {
  const { UserID } = useUser().LoginUserInfo
  /** The values of the attempts whose response was lost. */
  const lost: Values[] = []
  /** What tells the new record from an earlier one with the same values. */
  const listed = new Set(sharedList.rows.map(({ ID }) => ID))
  const opened = currentTime().subtract(10, 'minute').format('YYYY-MM-DD HH:mm')

  async function findStored(): Promise<AnyRow | undefined> {
    const newest = { where: combineFilters(list?.where?.(at)), order: 'CreatedTime desc', take: 20, skip: 0 }
    const rows = await api.list?.(at, { ...list?.query?.(at), ...newest }).catch((error: unknown) => {
      // Without a connection nobody knows. A server that can't tell gets the record again, with its key.
      if (mayBeStored(error)) throw error
      return []
    })
    return rows
      ?.map(row => entity.read(row) as AnyRow)
      .find(
        record =>
          !listed.has(record.ID) &&
          record.CreatedTime >= opened &&
          record.CreatedUserInfo.UserID === UserID &&
          lost.some(values => isMadeOf(record, values))
      )
  }

  async function add(values: Values): Promise<AnyRow> {
    const sent = entity.write(values)
    return entity.read({ ...sent, ...(await api.add?.(at, sent)) }) as AnyRow
  }

  /** Saved again even if nothing has changed: records of several parts may lack some. */
  const editStored = (stored: AnyRow) =>
    createEdit({
      entity,
      opened: stored,
      newest: findStored,
      async send(edited, { ID }) {
        const sent = { ...edited, ID }
        return entity.read({ ...sent, ...(await api.edit?.(at, ID, { ...sent, checked: true })) }) as AnyRow
      }
    })

  return async values => {
    const stored = lost.length && api.edit ? await findStored() : undefined
    try {
      return await (stored ? editStored(stored)(values) : add(values))
    } catch (error) {
      if (mayBeStored(error)) lost.push(values)
      throw error
    }
  }
}
