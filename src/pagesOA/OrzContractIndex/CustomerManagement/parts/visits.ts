/*
 * Defines the list, form and detail page of the customer visits. The form works with two plain
 * names, Visitor and Visited, while the record holds people in CreatedUserInfo and Interviewee.
 * `fill` turns people into names when a record is opened, and `complete` turns the names back into
 * people before saving.
 */
import { crud } from '@/api/crud'
import {
  addOrzCustomerVisitRecord,
  deleteOrzCustomerVisitRecord,
  getOrzCustomerVisitRecord,
  putOrzCustomerVisitRecord
} from '@/api/OrzContractIndex'
import { officeEntry } from '@/components/frame/organisation'
import { visitToCustomer } from '@/entities/customer'
import { defineRecordArea } from '@/shapes/area/area'
import { date, line, pickOne } from '@/shapes/area/fields'
import { useUser } from '@/store/user'

export const visits = defineRecordArea(visitToCustomer, {
  name: '',
  api: crud(getOrzCustomerVisitRecord, addOrzCustomerVisitRecord, putOrzCustomerVisitRecord, deleteOrzCustomerVisitRecord),
  pages: { folder: '/pagesOA/OrzContractIndex/CustomerManagement', form: 'AddVisitRecord', detail: 'VisitRecordDetail' },
  list: {
    title: '拜访记录',
    size: 20,
    // Without a matching menu entry, the query is sent with WorkNav_ID undefined.
    query: async () => ({ WorkNav_ID: (await officeEntry('VisitRecordList'))?.ID }),
    card: [
      {
        subject: 'VisitContent',
        rows: [
          ['拜访时间', 'VisitDate'],
          ['客户名称', 'OrzCommissionedUnit']
        ]
      }
    ],
    empty: '暂无相关数据'
  },
  // Both names are typed, but stored as people.
  formOnly: ['Visitor', 'Visited'],
  // A new visit starts with the current user's name, which the form doesn't let them change until
  // the visit is edited.
  initial: () => ({ Visitor: useUser().UserName }),
  // Has to set both names in `formOnly`, since the record has no fields of these names to fill the
  // form from.
  fill: ({ CreatedUserInfo, Interviewee }) => ({ Visitor: CreatedUserInfo.UserName, Visited: Interviewee.UserName }),
  form: ({ editing }) => [
    { code: 'Visitor', label: '拜访人', disabled: !editing },
    { code: 'VisitDate', label: '拜访时间', el: 'date' },
    { code: 'VisitContent', label: '拜访目的' },
    pickOne('OrzCommissionedUnit', '客户名称', 'CommissionedUnit'),
    { code: 'Visited', label: '被拜访人' },
    line('followedContent', '待跟进工作'),
    date('NextVisitDate', '下次计划拜访时间')
  ],
  // Takes the two names out of the values, so that just the people made from them are sent.
  complete({ Visitor, Visited, ...values }, { record }) {
    const { UserID } = useUser()
    // Keeps the author when someone else edits the visit. If user '3' named 'A' created it and
    // user '8' leaves the name alone, '3' stays the author. With a new visit or another name, the
    // current user's ID goes with the typed name.
    const author = record?.CreatedUserInfo
    return {
      ...values,
      CreatedUserInfo: author?.UserName === Visitor ? author : { UserID, UserName: String(Visitor) },
      Interviewee: { UserID, UserName: String(Visited) },
      isAdd: true,
      isEdit: true
    }
  },
  button: '确定',
  edited: '修改成功',
  back: { edited: 2 },
  heading: 'VisitContent',
  menu: '其他',
  blocks: [
    {
      subject: 'VisitContent',
      rows: [
        ['客户名称', 'OrzCommissionedUnit'],
        ['被拜访人', 'Interviewee'],
        ['拜访人', 'CreatedUserInfo'],
        ['拜访时间', 'VisitDate'],
        ['待跟进工作', 'followedContent'],
        ['下次计划拜访时间', 'NextVisitDate']
      ]
    }
  ]
})
