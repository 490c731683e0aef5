/*
 * Defines the customer areas and the units in them, which are records of the same type linked by
 * Parent. `unitArea` builds the definition twice: once for the general list and form, and once for
 * a form that is opened from a parent and keeps it fixed. `openBelow` passes the parent through
 * the page query, `initial` turns it into the form's Parent, and `complete` settles Parent and
 * AreaID before saving. Requests go through `unitApi`, which also saves the contacts.
 */
import { officeEntry } from '@/components/frame/organisation'
import { areaTypes, type CustomerUnit, customerCategories, customerUnit } from '@/entities/customer'
import { formats } from '@/forms/rows/tables'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import { line, pickOne } from '@/shapes/area/fields'
import { hideIfEmpty, longField } from '@/shapes/blocks/blocks'
import { where } from '@/utils/where'
import Standing from './Standing.vue'
import { unitApi } from './unitApi'

const folder = '/pagesOA/OrzContractIndex/CustomerManagement'
/**
 * Takes the place of a parent that isn't set, so that Parent is an object and its UserID can be
 * read without a check.
 */
const nobody = { UserID: '', UserName: '' }

/**
 * The query names must match those that `initial` reads. `more` carries what an edit needs in
 * addition: the page type and the record's ID.
 */
const openBelow = (ID: string, Name: string, more = {}) =>
  openPage(`${folder}/AddOrzCommissionedUnitChildren`, { Parent_ID: ID, Parent_Name: Name, ...more })
/**
 * Decides which edit form a unit gets and whether units can be added below it.
 */
const isBelow = ({ Parent }: CustomerUnit) => Boolean(Parent.UserID)

/** Areas and their units. With `below`, the form was opened from the parent, which can't be changed. */
const unitArea = (below: boolean) =>
  defineRecordArea(customerUnit, {
    name: '',
    api: unitApi,
    pages: { folder, form: 'AddOrzCommissionedUnit' },
    list: {
      title: '客户',
      size: 20,
      // Keeps units with a parent out of the top level; `inner` shows them from the Children of
      // their parent.
      where: () => where`parent_Id=null`,
      query: async () => ({ WorkNav_ID: (await officeEntry('CustomerList'))?.ID }),
      card: [{ subject: 'Name', rows: [hideIfEmpty('单位代号', 'Code')] }],
      inner: { rows: ({ Children }) => Children, card: [{ subject: 'Name', rows: [hideIfEmpty('单位代号', 'Code')] }] },
      empty: '暂无相关数据'
    },
    // With the query Parent_ID '7' and Parent_Name 'North', the form starts with Parent { UserID:
    // '7', UserName: 'North' } and IsArea false. Opened from the list, it starts as an area
    // instead.
    initial: ({ query }) => ({
      IsAvailable: true,
      IsArea: !below,
      Parent: { UserID: query.Parent_ID ?? '', UserName: query.Parent_Name ?? '' }
    }),
    // Depends on the current values, since IsArea switches two fields: an area can have an
    // AreaType but no parent, a unit the reverse. The parent must be chosen for a new unit, for a
    // former area that becomes a unit, and for a unit that already had a parent. `except` leaves
    // the record itself out of the choice, so that it can't become its own parent.
    form: ({ values: { IsArea }, record }) => [
      below && pickOne('Parent', '父级', 'CommissionedUnit', { disabled: true }),
      { code: 'Name', label: '单位名称' },
      line('Address', '详细地址'),
      {
        code: 'BusinessCategory',
        label: '单位类别',
        el: 'selectMultiple',
        title: '选择单位类别',
        placeholder: '请选择单位类别',
        list: customerCategories.map(name => ({ valueCode: name, valueName: name })),
        required: false
      },
      line('TaxNumber', '税号'),
      line('PostalCode', '邮政编码'),
      { code: 'Email', label: '邮箱', placeholder: '请输入', required: false, ...formats.邮箱, errTips: '请输入正确的邮箱格式' },
      { code: 'IsAvailable', label: '是否可用', el: 's', required: false },
      { code: 'IsBlackList', label: '加入黑名单', el: 's', required: false },
      { code: 'IsArea', label: '是否为区域', el: 's', required: false, disabled: below },
      pickOne('Responsible', '区域负责人', 'OrzSysUser', { required: false }),
      line('Code', '单位代码'),
      {
        code: 'AreaType',
        label: '区域类别',
        el: 'select',
        list: areaTypes,
        placeholder: '请选择区域类别',
        required: false,
        disabled: !IsArea
      },
      {
        code: 'OrzCommissionedContacts',
        label: '工作内容',
        el: 'form_table',
        list: [
          { label: '姓名', code: 'Name' },
          { label: '手机号码', code: 'CellPhoneNumber' },
          { label: '固定电话', code: 'PhoneNumber' },
          { label: '邮箱', code: 'Email' },
          { label: '部门', code: 'DepartName' },
          { label: '职务', code: 'Duties' },
          { label: '联系地址', code: 'Address' },
          { label: '备注', code: 'Remark' }
        ],
        required: false
      },
      // A unit that has never had an area doesn't need one.
      !below && {
        ...pickOne('Parent', '选择区域', 'CustomerArea'),
        placeholder: '请选择区域',
        except: record?.ID,
        disabled: IsArea,
        required: !IsArea && (!record || record.IsArea || isBelow(record))
      },
      { code: 'Rating', label: '客户星级', el: 'rate', count: 5, required: false },
      line('Remark', '备注')
    ],
    complete(values) {
      // The parent was fixed when the form was opened, so there is nothing to settle.
      if (below) return values
      // A parent chosen before IsArea was switched on is still in the values, so it is dropped
      // here.
      const Parent = (!values.IsArea && values.Parent) || nobody
      // AreaID has to follow Parent: a unit put into the area '7' is sent with AreaID '7', and an
      // area with the UserID of `nobody`.
      return { ...values, Parent, AreaID: Parent.UserID }
    },
    button: '确定',
    back: { added: below ? 2 : 1, edited: 2 },
    blocks: [
      { subject: 'Name', part: Standing },
      {
        title: '联系人信息',
        // A length of 0 hides the block together with its title.
        when: ({ OrzCommissionedContacts }) => OrzCommissionedContacts.length,
        each: 'OrzCommissionedContacts',
        blocks: [
          {
            who: ['Name', ({ DepartName, Duties }) => `${DepartName} ${Duties}`],
            rows: [
              hideIfEmpty('手机号码', 'CellPhoneNumber'),
              hideIfEmpty('固定电话', 'PhoneNumber'),
              hideIfEmpty('邮箱', 'Email'),
              hideIfEmpty('联系地址', 'Address'),
              hideIfEmpty('备注', 'Remark')
            ]
          }
        ]
      },
      {
        title: '基本信息',
        cells: [
          ['单位代码', 'Code'],
          ['区域类别', 'AreaType'],
          ['区域负责人', 'Responsible'],
          ['是否为区域', 'IsArea'],
          ['是否可用', 'IsAvailable'],
          ['邮政编码', 'PostalCode'],
          longField('详细地址', 'Address'),
          longField('税号', 'TaxNumber'),
          longField('邮箱', 'Email')
        ]
      },
      { title: '其他信息', when: ({ Remark }) => Remark, cells: [longField('备注', 'Remark')] }
    ],
    menu: '其他',
    // The conditions of the two edit actions exclude each other, so a unit shows one of them.
    // Units can be nested one level deep from here, as a unit with a parent offers no way to add
    // another below it. Removal is refused while Children has entries.
    actions: ({ edit, remove }) => [
      { ...edit, when: unit => !isBelow(unit) },
      {
        ...edit,
        when: isBelow,
        // Uses the parent's ID and name, not the unit's own, because the form shows the parent as
        // a fixed field. The unit itself is named by itemId.
        run: ({ ID, Parent }) => openBelow(Parent.UserID, Parent.UserName, { pageType: 'edit', itemId: ID })
      },
      { text: '添加子项', when: unit => !isBelow(unit), run: ({ ID, Name }) => openBelow(ID, Name) },
      { ...remove, refuse: ({ Children }) => Children.length > 0 && '请先删除该单位下的子单位' }
    ]
  })

/**
 * Opened without a parent; its form lets the user pick the area.
 */
export const units = unitArea(false)
/**
 * Provides the form that `openBelow` opens.
 */
export const unitsBelow = unitArea(true)
