/** The rows of a contract of the organisation. */
import { choicesOf } from '@/common/choices'
import { type BusinessContract, businessContract, businessContractParties, businessContractTerms } from '@/entities/businessContract'
import { money } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { type Block, type DisplayField, hideIfEmpty, longField } from '@/shapes/blocks/blocks'

/**
 * Page paths are resolved to module paths, so "/ChildContract" after this folder finds
 * ChildContract.ts there. Moving the pages means changing this too.
 */
export const folder = '/pagesOA/OrzContractIndex/CollectionContract'

/**
 * Read at each call, because the organisation's settings can arrive or change after this module
 * has loaded. A constant would keep the first answer.
 */
export const statuses = () => choicesOf('OrzBusinessContractStatus')
/**
 * The stored number is a position in `statuses`. A missing number, or one past the end of a
 * shortened list, gives an empty text: with a single state, 3 has no name.
 */
export const statusOf = ({ ContractStatus }: BusinessContract) => statuses()[ContractStatus ?? -1] ?? ''

/** Whether copies were sent out, or taken back; the details only show if they were. */
const copies = (
  happened: 'ContractSend' | 'ContractRetake',
  label: string,
  details: [string, keyof BusinessContract][]
): DisplayField<BusinessContract>[] => [
  [label, happened],
  ...details.map(([label, field]) =>
    hideIfEmpty<BusinessContract>(label, contract => (contract[happened] ? businessContract.show(contract, field) : ''))
  )
]

/**
 * Built once on loading, so whatever depends on the contract or on the settings has to be a
 * function, as `statusOf` is.
 */
export const blocks: Block<BusinessContract>[] = [
  { subject: 'Name', figures: [['合同金额(元)', 'ContractAmount']], rows: [hideIfEmpty('父级合同', 'ParentName')] },
  {
    title: '子合同',
    // A length of 0 counts as false and leaves out the block for contracts without children.
    when: ({ Children }) => Children.length,
    each: 'Children',
    // The query names the child's own ID, so its page shows the child and not this contract.
    opens: ({ ID }) => openPage(`${folder}/Detail`, { itemId: ID }),
    blocks: [
      {
        subject: 'Name',
        rows: [
          ['合同编号', 'ContractCode'],
          ['合同金额(元)', 'ContractAmount', money()]
        ]
      }
    ]
  },
  {
    title: '基本信息',
    cells: [
      ...businessContractParties,
      ['联系人电话', 'ContactInfo'],
      ['编号日期', 'CodeDate'],
      ['登记日期', 'RegistrationDate'],
      ['是否为补充合同', 'IsSupplemented'],
      ['合同状态', statusOf],
      longField('选择项目类型', 'ContractCategory')
    ]
  },
  {
    title: '业务信息',
    cells: [
      ['经办人', 'Operator'],
      ['所属部门', 'Depart'],
      ['咨询类型', 'ConsultationType'],
      ['专业类型', 'Professional'],
      ['对外业务类型', 'ExternalBusiness']
    ]
  },
  {
    title: '合同信息',
    cells: [
      ['合同类型', 'ContractType'],
      ['是否签订', 'IsValidityStartDate'],
      ...businessContractTerms,
      longField('合同范围', 'ContractRange')
    ]
  },
  {
    title: '其他',
    cells: [
      ...copies('ContractSend', '合同送出', [
        ['份数', 'ContractSendCount'],
        ['送出时间', 'SendDate'],
        ['接收人', 'SendUserName']
      ]),
      ...copies('ContractRetake', '合同收回', [
        ['份数', 'ContractRetakeCount'],
        ['收回时间', 'RetakeDate'],
        ['接收人', 'RetakeUserName']
      ]),
      hideIfEmpty('备注', 'Remark', 'rich')
    ]
  }
]
