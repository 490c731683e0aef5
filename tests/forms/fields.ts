/*
 * Holds the data of the test forms: a list of field definitions and a record of values to fill
 * them with. `code` joins the two: the value of a field is found under the same key in `filled`,
 * where only `Code` and `Total` have none. Some fields depend on others through the record, by a
 * formula, a condition, a note or a warning. Tests find fields by these labels and count on these
 * rules, so a change here can break them.
 */
import type { FormField } from '@/forms/formList/fields'

/** One field of every kind that is filled in on the form itself. */
export const fields: FormField[] = [
  { code: 'Name', label: '工程名称' },
  { code: 'Phone', label: '联系方式', rexType: 'phone', required: false },
  { code: 'Code', label: '验证码', el: 'yzm', relatCode: 'Phone', clear: true, required: false },
  { code: 'Count', label: '数量', type: 'number', required: false },
  {
    code: 'Price',
    label: '单价',
    type: 'amount',
    // With `Count` 12 and `Price` 3.5 the formula gives 42, and the note appears. While there is
    // no total, there is no note.
    note: values => (values.Total ? '含税' : undefined),
    // The price may be text, so it is turned into a number first. Exactly 1000 gives no warning,
    // and neither does a missing price, because `NaN` is not greater than anything.
    warning: values => (Number(values.Price) > 1000 ? '高于合同单价' : undefined),
    required: false,
    rightClick: '<b>询价</b>'
  },
  { code: 'Total', label: '合计', el: 'input_formula', Formula: 'x.Count * x.Price', required: false },
  { code: 'Password', label: '密码', type: 'password', required: false },
  { code: 'Situation', label: '旁站的关键部位、关键工序施工情况', el: 'textArea' },
  { code: 'ContractSignedMoney', label: '合同金额', el: 'Multiline', maxlength: 11, required: false },
  { code: 'Creator', label: '创建人', el: 'span', placeholder: '保存后显示', required: false },
  { code: 'Notice', label: '说明', el: 'parseText', required: false },
  { code: 'EarlyWarning', label: '预警金额（元）：', el: 'text_tip', showtexttip: true, required: false },
  { code: 'Number', label: '编号', el: 'system', required: false },
  { el: 'line', content: '以下选填' },
  { code: 'Picture', label: '照片', el: 'img', required: false },
  { code: 'StartDate', label: '开始日期', el: 'date' },
  { code: 'StartTime', label: '开始时间', el: 'date', timeType: 'datetime', required: false },
  { code: 'IsPublic', label: '是否公开', el: 's', showIcon: true },
  { code: 'Rank', label: '评分', el: 'rate', count: 5, required: false },
  { code: 'Parts', label: '检查项', el: 'checkBox', multi: true, list: ['安全帽', '脚手架', '临时用电', '基坑支护'], required: false },
  { code: 'Weather', label: '天气', el: 'check_group', list: [{ name: '晴' }, { name: '雨' }, { name: '大风' }], required: false },
  { code: 'Result', label: '结论', el: 'radio_group', list: ['合格', '不合格，需要整改后复查'], required: false },
  { code: 'Priority', label: '优先级', el: 'priority', typeList: ['高', '中', '低'], required: false },
  { code: 'QSType', label: '类型', el: 'selectPop', typeList: [{ text: '质量' }, { text: '安全' }] },
  { code: 'Hazard', label: '关联危险源', ShowCondition: 'x.QSType == "安全"' },
  { code: 'No', label: '项目编号', el: 'selectPop', Pop: true, typeList: [{ text: '手动输入' }, { text: 'MC[2021]' }], required: false },
  { code: 'TourContent', label: '巡视内容', el: 'yesNo', required: false }
]

/**
 * The picture is contained in its own address, so it shows without a server and no request for it
 * can fail.
 */
const photo =
  'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"%3E%3Crect width="1" height="1" fill="teal"/%3E%3C/svg%3E'

/**
 * Numbers are stored as text here, except for `Rank`. `QSType` is 安全, which meets the condition of
 * `Hazard`, so that field is shown with its value. `No` has a value that isn't among the choices
 * of its list.
 */
export const filled: Record<string, unknown> = {
  Name: '3号楼地下室顶板混凝土浇筑',
  Phone: '13800138000',
  Count: '12',
  Price: '3.5',
  Password: 'abc123',
  Situation: '地下二层 C–F 轴顶板，C35 P8 混凝土浇筑。\n振捣密实，未见漏浆，坍落度抽检三次均符合方案要求。',
  ContractSignedMoney: '105000.5',
  Creator: '王建国',
  Notice: '<p>浇筑前 <b>24 小时</b> 通知监理。</p>',
  EarlyWarning: '800,000',
  Number: 'PZ-2026-047',
  Picture: photo,
  StartDate: '2026-10-14',
  StartTime: '2026-10-14 06:30',
  IsPublic: true,
  Rank: 4,
  Parts: ['安全帽', '临时用电'],
  Weather: ['晴'],
  Result: '合格',
  Priority: '中',
  QSType: '安全',
  Hazard: '深基坑',
  No: 'MC2021-7',
  TourContent: [
    { Content: '施工现场是否按批准的施工方案组织施工，现场管理人员是否到位', type: '是' },
    { Content: '材料是否报验', type: '' }
  ]
}
