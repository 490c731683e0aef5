/** The records that follow a plan: a billing, its invoice, its receipt. */
import type { Crud, Scope } from '@/api/crud'
import type { CallOptions } from '@/api/endpoint'
import { emitChange } from '@/common/changes'
import { openPage } from '@/runtime/stack'
import { type PageContext, projectQuery } from '@/shapes/pageContext'

export const folder = '/pagesOA/ProcessCostWorkSpace/ProjectPayment'

/** Why a plan has no invoice requests yet. */
export const unapproved = '关联的收款计划未通过审批不能发起开票申请'

/** Pages of a billing's invoice and receipt are opened with the IDs of the billing and of its plan. */
export const open = (page: string, ItemID: string, PlanID: string | undefined, at: PageContext): void =>
  openPage(`${folder}/${page}`, { ...projectQuery(at), ItemID, PlanID })
export const openNext = (page: string, at: PageContext): void => open(page, at.query.ItemID ?? '', at.query.PlanID, at)

/** The query of these pages. */
export const queryOf = (at: Scope): PageContext['query'] => at.query as PageContext['query']

/** Saves the record, and refetches the plan and the billing, whose amounts depend on it. */
export async function refreshing<T>(saving: Promise<T>, ...ids: (string | undefined)[]): Promise<T> {
  const answer = await saving
  for (const id of ids) if (id) emitChange({ kind: 'stale', id })
  return answer
}

/** The only invoice or receipt of a billing, with the billing's ID. Saving creates or replaces it. */
export function ofBilling(
  get: (place: { ProjectInfo_ID: string; ID: string }, options?: CallOptions) => Promise<object | null>,
  save: (project: string, billing: string, record: object) => Promise<unknown>
): Crud {
  async function store(at: Scope, record: object) {
    const { ItemID = '', PlanID } = queryOf(at)
    await refreshing(save(at.project, ItemID, record), ItemID, PlanID)
    return { ID: '' }
  }
  return {
    async find(at, _, options) {
      const ID = queryOf(at).ItemID ?? ''
      const answer = await get({ ProjectInfo_ID: at.project, ID }, options)
      return answer && { ...answer, ID }
    },
    add: store,
    edit: (at, _, record) => store(at, record)
  }
}
