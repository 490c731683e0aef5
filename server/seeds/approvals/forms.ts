/** Custom forms of the organisation. */
import { type CustomColumn, type CustomHeader, formSummary, workflowTypes } from '@/entities/workflow'
import { table } from '../../rows'
import { instances } from '../../workflow/model'
import { at, stableId } from '../make'
import { companyID, type Name, userByName } from '../people'
import { mainProject } from '../projects'
import { store } from '../store'
import { approvalOf } from './instances'
import { purchaseSteps, type stepsOf } from './steps'
import { storeTemplate, templateOf } from './templates'

/**
 * The name is the label, and also the key by which entered values are found and a part of the
 * field's ID. It must therefore be unique within its form.
 */
type Field = [
  name: string,
  kind: string,
  more?: { options?: string[]; value?: string; formula?: string; condition?: string; hint?: string; isOptional?: true; group?: string }
]

/**
 * Formulas and conditions refer to other fields by their label after "x.", so renaming a field
 * means changing them as well.
 */
const purchase: Field[] = [
  ['申请人', 'input_text', { value: '登录用户.姓名', group: '申请人' }],
  ['所属部门', 'input_text', { value: '登录用户.部门', group: '申请人' }],
  ['采购事由', 'textarea', { group: '采购内容' }],
  ['采购类别', 'select', { options: ['办公用品', '检测仪器', '劳保用品', '软件服务'], group: '采购内容' }],
  ['数量', 'input_number', { group: '采购内容' }],
  ['单价', 'input_number', { group: '采购内容' }],
  ['运费', 'input_number', { isOptional: true, group: '采购内容' }],
  ['金额', 'input_formula', { formula: 'x.数量*x.单价+x.运费', group: '采购内容' }],
  ['本月已采购', 'input_number', { isOptional: true, group: '采购内容' }],
  ['超额说明', 'input_text', { condition: 'x.金额+x.本月已采购>5000', group: '采购内容' }],
  ['需要日期', 'input_datetime', { group: '采购内容' }],
  ['是否加急', 'radio_group', { options: ['是', '否'], group: '采购内容' }],
  ['加急原因', 'input_text', { condition: "x.是否加急=='是'", group: '采购内容' }],
  ['经办人', 'orz_user', { isOptional: true, group: '采购内容' }],
  ['附件', 'file', { isOptional: true, group: '采购内容' }]
]
const delivery: Field[] = [
  ['到货日期', 'input_datetime', { value: '时间.今天' }],
  ['验收情况', 'check_group', { options: ['数量相符', '外观完好', '资料齐全'] }],
  ['说明', 'textarea', { isOptional: true }]
]
const car: Field[] = [
  ['提示', 'label', { hint: '市外用车请至少提前一天申请。' }],
  ['申请人', 'orz_user', { value: '登录用户.用户ID' }],
  ['用车部门', 'orz_depart_one', { value: '登录用户.OrzDepart.DepartID' }],
  ['所属项目', 'select_projcet', { isOptional: true }],
  ['出发时间', 'input_datetime_local', { value: '时间.明天' }],
  ['用途', 'select2', { options: ['现场踏勘', '资料递送', '接送专家', '会议'] }],
  ['同行人员', 'orz_user_more', { isOptional: true }],
  ['行程', 'form_table', { options: ['地点', '到达时间', '事项'], isOptional: true }],
  ['提交时间', 'system', { isOptional: true }]
]

/**
 * Column names follow the position, counted from 1: 数量 is at index 4 and gets "Column5". Inserting
 * a field before others shifts their columns, while their IDs depend only on the form and the
 * label. A system field reads the creation time of the row instead.
 */
const headers = (form: string, fields: Field[]): CustomHeader[] =>
  fields.map(([Name, EnterType, { options, value, formula, condition, hint, isOptional, group } = {}], FormSort) => ({
    ID: stableId(form, Name),
    Name,
    EnterType,
    FieldName: EnterType === 'system' ? 'CreatedTime' : `Column${FormSort + 1}`,
    Placeholder: hint ?? '',
    IsRequired: !isOptional,
    GroupName: group ?? '',
    ShowCondition: condition ?? '',
    Formula: formula ?? '',
    FormSort,
    Options: options ? JSON.stringify(options) : '',
    DefalutValue: value ?? '',
    Children: []
  }))

/** The entered values by label: the displayed text, and the stored value if it differs. */
type Entered = Record<string, string | [shown: string, kept: string]>

/**
 * Goes through the headers, so that each value carries the ID and column of its field. A field
 * without an entry stays blank, and an entry whose label is not in the form is dropped without an
 * error.
 */
const columns = (form: string, fields: Field[], entered: Entered): CustomColumn[] =>
  headers(form, fields).map(({ ID, Name, EnterType, FieldName }) => {
    // A plain text such as "30" is both shown and stored. A pair shows its first part and stores
    // its second, such as a person's name and ID.
    const [ShowValue = '', Value = ShowValue] = [entered[Name] ?? ''].flat()
    return { HeaderName: Name, HeaderID: ID, Value, EnterType, FieldName, ShowValue }
  })

/** A form with the parts that are filled in during its approval, and its approval template. */
function storeForm(name: string, fields: Field[], steps: Parameters<typeof stepsOf>[1], part?: [name: string, fields: Field[]]): void {
  const common = { by: '石明远', at: at(270, '10:00') } as const
  const [main, below] = [formID(name), part && { ID: formID(part[0]), Name: part[0] }]
  // A part is stored as a form of its own that points to the main one by `Parent_ID`, and the main
  // form lists it in `Children`.
  store('OrzCustomizeTable', companyID, [
    { ...common, ID: main, Name: name, Children: below ? [below] : [], SysCustomizeHeaders: headers(main, fields) },
    ...(part && below ? [{ ...common, ...below, Parent_ID: main, Children: [], SysCustomizeHeaders: headers(below.ID, part[1]) }] : [])
  ])
  storeTemplate(name, steps, {
    TemplateName: name,
    TemplateType: '行政',
    WorkFlowType: workflowTypes.form,
    SysCustomizeTable_ID: main
  })
}

/**
 * Depends on the name alone, so forms, requests and approval steps arrive at the same ID without
 * passing it around.
 */
const formID = (name: string): string => stableId('form', name)

/** Stores a form that was filled in this many days ago, with the state of its approval. */
function storeRequest(name: string, fields: Field[], by: Name, daysAgo: number, AuditStatus: number, entered: Entered): string {
  const SysCustomizeTable_ID = formID(name)
  // One person can have only one request per form and day here, since a second one would get the
  // same ID.
  const ID = stableId(SysCustomizeTable_ID, by, daysAgo)
  const SysCustomTableColumns = columns(SysCustomizeTable_ID, fields, entered)
  store('OrzCustomizeTableRow', companyID, [
    { by, at: at(daysAgo, '10:20'), ID, SysCustomizeTable_ID, Parent_ID: null, SysCustomTableColumns, AuditStatus }
  ])
  // The approval is built from the row as the table returns it, not from the values passed to
  // `store`.
  const row = table('OrzCustomizeTableRow').find(ID)
  const about = { TableName: 'SysCustomizeTableRows', JsonData: formSummary(SysCustomTableColumns), InstanceName: `${by}-${name}` }
  // Goes into the empty scope, while the request itself belongs to the organisation.
  if (row) instances.insert('', approvalOf(row, companyID, templateOf(name), daysAgo, about))
  return ID
}

export function storeCustomForms(): void {
  // The steps refer to the form for the delivery by its ID, which can be calculated before that
  // form is stored. Both forms come before the requests, which look up their template by name.
  storeForm('采购申请', purchase, purchaseSteps(formID('到货验收')), ['到货验收', delivery])
  storeForm('用车申请', car, 'request')

  // The amount is calculated here and equals the formula, as there is no freight. The explanations
  // are left out because their conditions don't hold: the amounts are 2040, 1280 and 3720, none
  // above 5000, and no purchase is urgent.
  const buying = (what: string, kind: string, count: number, price: number): Entered => ({
    申请人: '王建国',
    所属部门: '工程监理部',
    采购事由: what,
    采购类别: kind,
    数量: String(count),
    单价: String(price),
    金额: String(count * price),
    需要日期: at(-7, '00:00').slice(0, 10),
    是否加急: '否'
  })
  const received = storeRequest('采购申请', purchase, '王建国', 24, 3, buying('安全帽到期更换。', '劳保用品', 30, 68))
  storeRequest('采购申请', purchase, '王建国', 5, 2, buying('现场打印机硒鼓用完。', '办公用品', 4, 320))
  storeRequest('采购申请', purchase, '王建国', 1, 1, buying('现场回弹仪到期，需更换两台并送检标定。', '检测仪器', 2, 1860))
  // The delivery of the first purchase, four days after its request. It is stored directly,
  // because `storeRequest` would leave `Parent_ID` empty and add a separate approval.
  store('OrzCustomizeTableRow', companyID, [
    {
      by: '何志强',
      at: at(20, '15:10'),
      SysCustomizeTable_ID: formID('到货验收'),
      Parent_ID: received,
      SysCustomTableColumns: columns(formID('到货验收'), delivery, {
        到货日期: at(20, '00:00').slice(0, 10),
        验收情况: ['数量相符,外观完好', JSON.stringify(['数量相符', '外观完好'].map(Name => ({ ID: Name, Name })))],
        说明: '合格证已归档。'
      }),
      AuditStatus: 0
    }
  ])

  const project = table('ProjectInfo').find(mainProject)
  // People and departments keep an ID, while the project and the chosen purposes keep JSON with
  // IDs and names. The itinerary is a single text, so its JSON is also what is shown. Departure is
  // tomorrow, with a space in place of the "T".
  storeRequest('用车申请', car, '赵文博', 2, 1, {
    申请人: ['赵文博', userByName('赵文博').ID],
    用车部门: ['工程监理部', stableId(companyID, '工程监理部')],
    所属项目: [String(project?.Name), JSON.stringify({ ID: mainProject, Name: project?.Name, ProjectType: 0 })],
    出发时间: `${at(-1, '08:30').replace('T', ' ')}`,
    用途: ['现场踏勘,资料递送', JSON.stringify(['现场踏勘', '资料递送'].map(Name => ({ ID: Name, Name })))],
    行程: JSON.stringify([{ 地点: '临溪质监站', 到达时间: '09:30', 事项: '递交报监资料' }])
  })
}
