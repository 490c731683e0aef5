/*
 * Shows one invoice with its projects, people and bank details. `load` gets the record through the
 * register and then adds `Collector`, because the collector's name may need a second request,
 * which a row can't wait for. The rows themselves only read fields of that finished record.
 */
import { GetMember } from '@/api/SuperPro'
import { day, money, person, phone } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, orNone } from '../../parts/blocks'
import { linkedProjects, ofRegister, registers } from './parts/registers'

/** Some lists contain only the ID of the person who has collected the invoice. */
async function nameOf(raw: unknown, OrzID: string): Promise<string | undefined> {
  // When the name equals the ID, it is taken as missing. Otherwise, and also without an ID, the
  // name is returned as it is and no request is made.
  const { UserID, UserName } = person.read(raw)
  if (!UserID || UserID !== UserName) return UserName
  // Searches the organisation's members for the ID. Someone who isn't among them gives undefined,
  // not the bare ID.
  return (await orNone(GetMember({ OrzID }, { quiet: true }))).find(member => member.UserID === UserID)?.UserName
}

export default defineSheet({
  title: '详情',
  load: async at => {
    const invoice = await ofRegister(registers.invoices)(at)
    // Without an invoice, this returns undefined before any member is requested.
    return (
      invoice && {
        ...invoice,
        Collector: await nameOf(invoice.Recipients, at.organisation)
      }
    )
  },
  blocks: [
    {
      subject: 'Name',
      figures: [['发票金额', 'InvoiceAmount', money()]],
      rows: [
        ['关联项目', one => linkedProjects(one, ({ Name }) => Name)],
        ['项目编号', one => linkedProjects(one, ({ ProjectCode }) => ProjectCode || '--')],
        ['发票名称', 'InvoiceName'],
        ['发票类别', 'InvoiceType'],
        ['发票内容', 'InvoiceContent'],
        ['发票号', 'InvoiceNo']
      ]
    },
    {
      rows: [
        ['申请人', 'Applicant', person],
        ['申请时间', 'FiledDate', day],
        ['申请备注', 'BillingRemark'],
        ['开票人', 'InvoicUser', person],
        ['开票时间', 'InvoicingDate', day],
        ['领取人', 'Collector'],
        ['领取时间', 'PickUpDate', day]
      ]
    },
    {
      rows: [
        ['开票单位', 'InvoiceUnit'],
        ['付款单位', 'CollectionUnit'],
        ['开户行', 'BankOfDeposit'],
        ['地址', 'Address'],
        ['账号', 'BankAccountNumber'],
        ['联系电话', 'Phone', phone],
        ['备注', 'InvoiceRemark']
      ]
    },
    attachmentsBlock
  ]
})
