/** Forms that the organisation has designed itself. */
import { personText } from '../../people'
import { table } from '../../rows'
import { at, idOf } from '../make'
import { companyID, type Name, who } from '../people'
import { store } from '../store'
import { stepsOf, templateID } from './templates'

type Field = [
  name: string,
  kind: string,
  more?: { options?: string[]; value?: string; formula?: string; isOptional?: true; group?: string }
]

const purchase: Field[] = [
  ['申请人', 'input_text', { value: '登录用户.姓名', group: '申请人' }],
  ['所属部门', 'input_text', { value: '登录用户.部门', group: '申请人' }],
  ['采购事由', 'textarea', { group: '采购内容' }],
  ['采购类别', 'select', { options: ['办公用品', '检测仪器', '劳保用品', '软件服务'], group: '采购内容' }],
  ['数量', 'input_number', { group: '采购内容' }],
  ['单价', 'input_number', { group: '采购内容' }],
  ['金额', 'input_formula', { formula: 'x.数量*x.单价', group: '采购内容' }],
  ['需要日期', 'input_datetime', { group: '采购内容' }],
  ['是否加急', 'radio_group', { options: ['是', '否'], group: '采购内容' }],
  ['经办人', 'orz_user', { isOptional: true, group: '采购内容' }],
  ['附件', 'file', { isOptional: true, group: '采购内容' }]
]
const delivery: Field[] = [
  ['到货日期', 'input_datetime'],
  ['验收情况', 'check_group', { options: ['数量相符', '外观完好', '资料齐全'] }],
  ['说明', 'textarea', { isOptional: true }]
]

const [main, below] = [idOf('form', '采购申请'), idOf('form', '到货验收')]

const headers = (form: string, fields: Field[]) =>
  fields.map(([Name, EnterType, { options, value, formula, isOptional, group } = {}], FormSort) => ({
    ID: idOf(form, Name),
    Name,
    EnterType,
    FieldName: `Column${FormSort + 1}`,
    Placeholder: '',
    IsRequired: !isOptional,
    GroupName: group ?? '',
    ShowCondition: '',
    Formula: formula ?? '',
    FormSort,
    Options: options ? JSON.stringify(options) : '',
    DefalutValue: value ?? '',
    Children: []
  }))

/** What was once asked for in the form, by its captions. */
const asked: Record<string, string> = {
  申请人: '王建国',
  所属部门: '工程监理部',
  采购事由: '现场回弹仪到期，需更换两台并送检标定。',
  采购类别: '检测仪器',
  数量: '2',
  单价: '1860',
  金额: '3720',
  需要日期: at(-7, '00:00').slice(0, 10),
  是否加急: '否'
}

export function customForms(): void {
  const common = { by: '石明远', at: at(270, '10:00') } as const
  store('OrzCustomizeTable', companyID, [
    { ...common, ID: main, Name: '采购申请', Children: [{ ID: below, Name: '到货验收' }], SysCustomizeHeaders: headers(main, purchase) },
    { ...common, ID: below, Name: '到货验收', Parent_ID: main, Children: [], SysCustomizeHeaders: headers(below, delivery) }
  ])
  const template = templateID('采购申请')
  store('SystemWorkFlowTemplate', companyID, [
    {
      ...common,
      ID: template,
      TemplateID: template,
      TemplateName: '采购申请',
      TemplateType: '行政',
      NavToken: null,
      Enabled: true,
      Sort: 90,
      WorkFlowType: 1,
      SysCustomizeTable_ID: main,
      Steps: stepsOf('采购申请').map(({ members, ...step }) => ({
        ...step,
        IsReplaceUser: false,
        Alternativeuser: [],
        Memberes: members.map(name => ({ UserID: who(name).ID, UserName: name }))
      }))
    }
  ])
  storeRequest(template)
}

/** One that waits for its approval. */
function storeRequest(template: string): void {
  const by: Name = '王建国'
  const row = idOf(main, 'row')
  const columns = headers(main, purchase).map(({ ID, Name, EnterType, FieldName }) => ({
    HeaderName: Name,
    HeaderID: ID,
    Value: asked[Name] ?? null,
    EnterType,
    FieldName,
    ShowValue: asked[Name] ?? ''
  }))
  store('OrzCustomizeTableRow', companyID, [
    { by, at: at(1, '10:20'), ID: row, SysCustomizeTable_ID: main, Parent_ID: null, SysCustomTableColumns: columns, AuditStatus: 1 }
  ])
  const [first] = stepsOf('采购申请')
  const waiting = first && {
    TaskID: idOf(row, 'task'),
    StepID: first.StepID,
    TaskName: first.StepName,
    StepType: 1,
    TaskStatus: 1,
    Members: first.members.map(name => ({ UserID: who(name).ID, UserName: name })),
    SysCustomizeTable_ID: main
  }
  const ID = idOf(row, 'instance')
  table('SystemWorkFlowInstance').insert('', {
    ID,
    InstanceID: ID,
    InstanceName: `${by}-采购申请`,
    InstanceAuditStatus: 1,
    WorkFlowType: 1,
    WorkFlowTemplate_ID: template,
    JsonData: JSON.stringify(asked),
    TableName: 'SysCustomizeTableRows',
    PrimaryKeyValue: row,
    NavToken: '',
    HideData: '{}',
    ApplyUserID: who(by).ID,
    CreatedBy: who(by).ID,
    CreatedUserInfo: personText(who(by)),
    CreatedTime: at(1, '10:20'),
    Organization_ID: companyID,
    ProjectType: 30,
    Level: 1,
    WorkFlowInstanceTasks: [waiting]
  })
}
