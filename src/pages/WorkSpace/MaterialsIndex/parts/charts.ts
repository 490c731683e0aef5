/** The charts of the tracked elements: their data, and the form that chooses it. */
import { GetMaterialTrackingTemplate, type StateCount } from '@/api/MaterialsIndex'
import { removeArrayRepeat } from '@/common/lists'
import { $tip } from '@/common/tip'
import { parseList } from '@/entities/json'
import { sumOf } from '@/entities/numbers'
import type { FormField, FormValues } from '@/forms/formList/fields'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { between } from '@/utils/where'
import type { Template } from './materials'

type ChartType = 'PieChart' | 'LineChartofWeek' | 'LineChartofMonth' | 'HistogramofRoles' | 'HistogramofMember'
/**
 * Null instead of a list of IDs means that nothing was picked, so the chart is not narrowed by
 * templates or states.
 */
export interface ChartQuery {
  chartType: ChartType
  TemplateIDs: string[] | null
  StateIDs: string[] | null
  /**
   * A filter condition as text, not a date. `1=1` is true for every record and so stands for
   * unlimited time.
   */
  DateTime: string
  CountRecord: boolean
}
export const allElements: ChartQuery = { chartType: 'PieChart', TemplateIDs: null, StateIDs: null, DateTime: '1=1', CountRecord: false }

/** Returns the parts of a ring chart. A server may list a state more than once. */
export function partsOf(states: readonly StateCount[]): Required<Pick<StateCount, 'StateName' | 'Num' | 'Percent'>>[] {
  // A `Set` keeps the order of first appearance, so the parts follow the order in which the server
  // first names the states.
  const names = [...new Set(states.map(({ StateName }) => StateName))]
  return names.map(name => {
    const same = states.filter(({ StateName }) => StateName === name)
    // A with 2 and 10 percent, B with 1 and 5, then A again with 3 and 15 become A with 5 and 25,
    // followed by B with 1 and 5. A missing percentage counts as 0.
    return { StateName: name, Num: sumOf(same.map(({ Num }) => Num)), Percent: same.reduce((sum, { Percent = 0 }) => sum + Percent, 0) }
  })
}

/** A table of counts, with a row for each state and a column for each category. */
interface Counts {
  categories: string[]
  /**
   * `values` runs parallel to `categories`: the number at an index belongs to the category at the
   * same index.
   */
  rows: { name: string; values: number[] }[]
}
/** The order of the states differs between the categories, and a server may list a state more than once. */
export function countsOf(columns: readonly StateCount[]): Counts {
  // Collects the states of all columns, so a state that occurs in a single column still gets a
  // row. A column without `Data` contributes none.
  const names = [...new Set(columns.flatMap(({ Data }) => (Data ?? []).map(({ StateName }) => StateName)))]
  // A state that a column lacks adds up to 0 there, which keeps all rows equally long. If week 1
  // has A 2, and week 2 has B 1, A 3 and A 1, the rows are A [2, 4] and B [0, 1].
  return {
    categories: columns.map(({ Week, Month, RoleName, UserName }) => Week ?? Month ?? RoleName ?? UserName ?? ''),
    rows: names.map(name => ({
      name,
      values: columns.map(({ Data }) => sumOf((Data ?? []).map(({ StateName, Num }) => (StateName === name ? Num : 0))))
    }))
  }
}

/**
 * Compares with the option labels that `fieldsFor` offers, so both must change together. A label
 * that matches nothing falls through to the week, the roles or the pie chart.
 */
function chartTypeOf({ type, kind, by }: FormValues): ChartType {
  if (type === '折线') return kind === '月' ? 'LineChartofMonth' : 'LineChartofWeek'
  if (type === '柱图') return by === '成员' ? 'HistogramofMember' : 'HistogramofRoles'
  return 'PieChart'
}

/**
 * Derives the fields from the current values: the chart type decides whether `kind` or `by` is
 * offered, and the chosen templates decide which states can be picked.
 */
function fieldsFor(templates: readonly Template[], { type, TemplateIDs, isTime }: FormValues): FormField[] {
  const chosen = new Set(parseList<{ valueCode: string }>(TemplateIDs).map(({ valueCode }) => valueCode))
  // A template that is not chosen, or has no states, yields an empty list, so no state can be
  // picked before a template is.
  const states = templates.flatMap(({ ID, ProjectMaterialTrackingTemplateState: states }) => (chosen.has(ID) && states) || [])
  // Templates can share a state, so the states are listed once per `StateID`. The cast is needed
  // because the conditional spreads widen literals such as 'select' to string.
  return [
    { code: 'type', label: '图表类型', el: 'select', list: ['饼图', '折线', '柱图'], required: false },
    ...(type === '折线' ? [{ code: 'kind', label: '统计类型', el: 'select', list: ['周', '月'], required: false }] : []),
    ...(type === '柱图' ? [{ code: 'by', label: '汇总模式', el: 'select', list: ['角色', '成员'], required: false }] : []),
    {
      code: 'TemplateIDs',
      label: '模板名称',
      el: 'selectMultiple',
      title: '选择模板名称',
      required: false,
      list: templates.map(({ ID, Name }) => ({ valueCode: ID, valueName: Name }))
    },
    {
      code: 'StateIDs',
      label: '跟踪状态',
      el: 'selectMultiple',
      title: '选择跟踪状态',
      required: false,
      list: removeArrayRepeat(states, 'StateID').map(({ StateID, Name }) => ({ valueCode: StateID, valueName: Name }))
    },
    ...(isTime
      ? []
      : [
          { code: 'begin', label: '开始时间', el: 'date', required: false },
          { code: 'end', label: '结束时间', el: 'date', required: false }
        ]),
    { code: 'isTime', label: '时间不限', el: 's', required: false },
    { code: 'CountRecord', label: '是否统计历史记录', el: 's', required: false }
  ] as FormField[]
}

/** Opens a form for the chart's data, and shows the chart. */
export async function openChartForm(ProjectInfo_ID: string, draw: (query: ChartQuery) => Promise<unknown>): Promise<void> {
  // Loaded once before the form opens, because `fieldsFor` needs the templates each time it
  // derives the fields.
  const templates: Template[] = await $tip.withLoading(GetMaterialTrackingTemplate({ ProjectInfo_ID }))
  // Turns an empty choice into null, since an empty list of IDs would read as a filter that
  // matches nothing rather than as no filter.
  const codes = (picked: unknown) => {
    const list = parseList<{ valueCode: string }>(picked).map(({ valueCode }) => valueCode)
    return list.length ? list : null
  }
  await openFormDialog({
    title: '搜索',
    confirmText: '确定',
    fields: values => fieldsFor(templates, values),
    values: { type: '饼图', kind: '周', by: '角色', isTime: true, CountRecord: false },
    // `kind` and `by` have values even while their fields are hidden. That does no harm, as
    // `chartTypeOf` reads only the one that fits the chart type.
    async save({ type, kind, by, TemplateIDs, StateIDs, isTime, begin, end, CountRecord }) {
      // A limited time needs both ends. With only a begin date the user gets the hint and nothing
      // is drawn.
      if (!isTime && !(begin && end)) {
        $tip.toast('请输入时间！')
        return false
      }
      // Waits for the chart before it reports success, so an error while drawing rejects the save
      // as well.
      await draw({
        chartType: chartTypeOf({ type, kind, by }),
        TemplateIDs: codes(TemplateIDs),
        StateIDs: codes(StateIDs),
        DateTime: isTime ? '1=1' : String(between('CreatedTime', String(begin), String(end))),
        CountRecord: Boolean(CountRecord)
      })
      return true
    }
  })
}
