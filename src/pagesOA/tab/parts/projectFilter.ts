/** The filter of the list of cost-consulting projects. It is kept until the user switches to another organisation. */
import type { Flags, ListQuery } from '@/api/endpoint'
import type { ActiveFilter } from '@/components/filters/filters'
import type { Person } from '@/entities/user'
import { tabRef } from '@/runtime/storage'
import { combineFilters, guid, type Where, where } from '@/utils/where'

/** The format of the filter page. */
export interface ProjectFilter {
  ProjectCode?: string
  ConsulType?: (keyof typeof consulTypes)[]
  ProType?: string
  SearchDelay?: string
  /** The name of a stage. */
  CostStatus?: string
  SysUser_ID?: Person[]
  Engineer_ID?: Person[]
  CommissionedUnit?: string
}

export const projectFilter = tabRef<ProjectFilter | undefined>('resultFilterProject', undefined, 'project')

/** The values of the filter, each with a function that removes it. */
export const filtersOf = (chosen: ProjectFilter = {}): ActiveFilter[] =>
  Object.entries(chosen).map(([key, value]: [string, string | readonly (string | Person)[]]) => ({
    text: typeof value === 'string' ? value : value.map(one => (typeof one === 'string' ? one : one.UserName)).join('、'),
    drop() {
      const rest = Object.entries(projectFilter.value ?? {}).filter(([other]) => other !== key)
      projectFilter.value = rest.length ? Object.fromEntries(rest) : undefined
    }
  }))

const ofStatus: Partial<Record<string, Where>> = {
  未完成: where`CostStatus!=${1} and CostStatus!=${3}`,
  已完成: where`CostStatus==${1}`
}
export const statusChoices = ['未完成', '已完成', '全部']

const byCode = (way: string) => `HasNumberSequence desc,HasProjectCode desc,NumberSequence asc,FlowID ${way},ProjectCode ${way}`
export const sortRules: Partial<Record<string, { Delay?: true; order?: string }>> = {
  按项目时间排序: {},
  按未完成延期排序: { Delay: true },
  按委托时间排序: { order: 'HasDelegateTime asc,DelegateTime desc' },
  按项目编号升序: { order: byCode('asc') },
  按项目编号降序: { order: byCode('desc') }
}

/** The labels of the consulting types, and their names on the server. */
export const consulTypes = { 编制类: '编制', 审核类: '审核', 其它: '其它' } as const

const anyOf = (filters: Where[] = []) => filters.length > 0 && filters.reduce((one, other) => where`${one} or ${other}`)

/** The query of the list: a filter, and separate parameters for the options that the server doesn't support there. */
export function filterQuery(chosen: ProjectFilter = {}): ListQuery & Flags {
  const { ProjectCode, ConsulType = [], ProType = '', SearchDelay = '', CostStatus, SysUser_ID, Engineer_ID, CommissionedUnit } = chosen
  return {
    where: combineFilters(
      ofStatus[ProType],
      CommissionedUnit && where`CommissionedUnit!=null And CommissionedUnit.Contains(${CommissionedUnit})`,
      ProjectCode && where`ProjectCode!=null And ProjectCode.Contains(${ProjectCode})`,
      anyOf(SysUser_ID?.map(({ UserID }) => where`SysUser_ID=${guid(UserID)}`)),
      anyOf(Engineer_ID?.map(({ UserID }) => where`Engineer_ID=${guid(UserID)}`))
    ),
    ...(ConsulType.length && { consulType: ConsulType.map(name => consulTypes[name]).join() }),
    ...(CostStatus && { WorkNav: CostStatus }),
    ...sortRules[SearchDelay]
  }
}
