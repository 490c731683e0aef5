/**
 * Adds a record once, also at a server that doesn't know idempotency keys: after a lost response, a retry first looks for the record that
 * the earlier attempt may have created, and stores the user's further changes there. Forms outside an area only have utils/request/created.ts,
 * which can't do the latter.
 */
import { createEdit, type Review } from '@/entities/edit'
import { isSame } from '@/entities/merge'
import { useKept } from '@/forms/formList/drafts'
import { showMessage } from '@/runtime/dialogs'
import { useUser } from '@/store/user'
import { currentTime } from '@/utils/clock'
import { ApiError, mayBeStored } from '@/utils/request'
import { between, combineFilters } from '@/utils/where'
import type { PageContext } from '../pageContext'
import type { AnyRow } from './area'
import type { Listed } from './records'

type Values = Partial<AnyRow>

const submitted = '内容已提交，不能再修改'

/** The attempts whose response was lost. */
interface Lost {
  attempts: Values[]
  /** Distinguishes the new record from an earlier one with the same values. */
  listed: string[]
  opened: string
}

/** Returns the function that adds the form's record, which may be called again after a failure. It resolves to the stored record. */
export function createAdding({ entity, api, sharedList, list }: Listed, at: PageContext) {
  const { UserID } = useUser().LoginUserInfo
  const findLost = useKept((): Lost | undefined => (lost.attempts.length ? lost : undefined))
  const lost: Lost = findLost('lost') ?? {
    attempts: [],
    listed: sharedList.rows.map(({ ID }) => ID),
    opened: currentTime().subtract(10, 'minute').format('YYYY-MM-DD HH:mm')
  }

  /** Whether the server made this record from the values. It may have filled in further ones, and drops what isn't a field. */
  function isMadeOf(record: AnyRow, { CreatedTime, CreatedUserInfo, ...values }: Values): boolean {
    const typed = Object.entries(values).filter(([field, value]) => field in entity.fields && value && typeof value !== 'object')
    // Some areas only show the date.
    const opened = lost.opened.slice(0, record.CreatedTime.length)
    const isRecent = CreatedTime ? record.CreatedTime.startsWith(CreatedTime) : record.CreatedTime >= opened
    const isOwn = record.CreatedUserInfo.UserID === (CreatedUserInfo?.UserID || UserID)
    return isRecent && isOwn && typed.length > 0 && typed.every(([field, value]) => isSame(value, Reflect.get(record, field)))
  }

  async function findStored(): Promise<AnyRow | undefined> {
    // In some areas, the user enters the date of the record.
    const [first, ...days] = lost.attempts.flatMap(({ CreatedTime }) => CreatedTime || []).toSorted()
    const filter = combineFilters(list?.where?.(at), first && between('CreatedTime', first, days.at(-1) ?? first))
    const newest = { where: filter, order: 'CreatedTime desc', take: 20, skip: 0 }
    const rows = await api.list?.(at, { ...(await list?.query?.(at)), ...newest }).catch((error: unknown) => {
      // This can't be found out now, and a record that is sent anyway may be the second one.
      if (mayBeStored(error)) throw error
      return []
    })
    return rows
      ?.map(row => entity.read(row) as AnyRow)
      .find(record => !lost.listed.includes(record.ID) && lost.attempts.some(values => isMadeOf(record, values)))
  }

  async function add(values: Values): Promise<AnyRow> {
    const sent = entity.write(values)
    return entity.read({ ...sent, ...(await api.add?.(at, sent)) }) as AnyRow
  }

  /**
   * Returns the record as the attempt that has created it had left it: what differs now is the work of others. Empty fields may belong to
   * a part that hasn't been saved, such as a customer's contacts, so they aren't taken for deleted.
   */
  function asCreated(stored: AnyRow): AnyRow {
    const attempt = lost.attempts.findLast(values => isMadeOf(stored, values)) ?? {}
    const empty = entity.read({ ID: stored.ID })
    const isFilled = (field: string) => !isSame(Reflect.get(stored, field), Reflect.get(empty, field))
    return { ...stored, ...Object.fromEntries(Object.entries(attempt).filter(([field]) => isFilled(field))) }
  }

  /** Saved again even if nothing has changed: records of several parts may lack some. */
  const editStored = (stored: AnyRow) =>
    createEdit({
      entity,
      opened: asCreated(stored),
      newest: findStored,
      async send(edited, { ID }) {
        const sent = { ...edited, ID }
        return entity.read({ ...sent, ...(await api.edit?.(at, ID, { ...sent, checked: true })) }) as AnyRow
      }
    })

  function save(values: Values, review: Review<AnyRow, Values>, stored?: AnyRow): Promise<AnyRow> {
    if (!stored) return add(values)
    // A server that knows revisions also knows keys: it replaces the first attempt with all its parts.
    if ('Revision' in stored && (api.createsParts || !api.edit)) return add(values)
    if (api.edit) return editStored(stored)(values, review)
    if (isMadeOf(stored, values)) return Promise.resolve(stored)
    showMessage({ text: submitted })
    throw new ApiError(submitted, 409)
  }

  return async (values: Values, review: Review<AnyRow, Values>): Promise<AnyRow> => {
    const stored = lost.attempts.length ? await findStored() : undefined
    try {
      return await save(values, review, stored)
    } catch (error) {
      if (mayBeStored(error)) lost.attempts.push(values)
      throw error
    }
  }
}
