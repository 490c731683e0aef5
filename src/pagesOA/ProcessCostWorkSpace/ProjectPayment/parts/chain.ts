/** From a plan to its money: a billing, its invoice, its receipt. Each page knows the way to the next. */
import type { Crud, Scope } from '@/api/crud'
import { tellChange } from '@/common/changes'
import { openPage } from '@/runtime/stack'
import type { At } from '@/shapes/place'

export const folder = '/pagesOA/ProcessCostWorkSpace/ProjectPayment'

/** Pages of a billing's invoice and receipt are opened with the IDs of the billing and of its plan. */
export const open = (page: string, ItemID: string, PlanID: string | undefined, { project: ProjectInfo_ID }: At): void =>
  openPage(`${folder}/${page}`, { ItemID, PlanID, ProjectInfo_ID })
export const further = (page: string, at: At): void => open(page, at.query.ItemID ?? '', at.query.PlanID, at)

/** The query that a page of the chain was opened with. */
export const queryOf = (at: Scope): At['query'] => at.query as At['query']

/** Every page on the way tells how far the money has come. */
export async function counted<T>(saving: Promise<T>, ...ids: (string | undefined)[]): Promise<T> {
  const answer = await saving
  for (const id of ids) if (id) tellChange({ kind: 'stale', id })
  return answer
}

/** A billing has one invoice and one receipt, which go by its ID. Saving makes them, or lays over them. */
export function only(
  get: (place: { ProjectInfo_ID: string; ID: string }) => Promise<object | null>,
  save: (project: string, billing: string, record: object) => Promise<unknown>
): Crud {
  async function keep(at: Scope, record: object) {
    const { ItemID = '', PlanID } = queryOf(at)
    await counted(save(at.project, ItemID, record), ItemID, PlanID)
    return { ID: '' }
  }
  return {
    async find(at) {
      const ID = queryOf(at).ItemID ?? ''
      const answer = await get({ ProjectInfo_ID: at.project, ID })
      return answer && { ...answer, ID }
    },
    add: keep,
    edit: (at, _, record) => keep(at, record)
  }
}
