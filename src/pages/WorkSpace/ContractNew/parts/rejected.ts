import { nextTick, type Ref, watch } from 'vue'
import { GetContractPayRecord } from '@/api/ConsultingAudit'
import { files } from '@/entities/codecs'
import type { Instalment } from '@/entities/contract'
import { isRejected } from '@/entities/payment'
import { isEmpty } from '@/forms/formList/check'
import type { FormValues } from '@/forms/formList/fields'

interface Form {
  project: string
  details: Ref<FormValues>
  /** Whether the amount is still the page's own proposal. */
  isProposed(): boolean
  setAmount(value: number): void
}

/**
 * If the last application for the chosen payment was rejected or revoked, the form begins with its content, so that the user only
 * corrects it. What the user has entered meanwhile stays.
 */
export function useRejected(last: () => Instalment | undefined, { project: ProjectID, details, isProposed, setAmount }: Form): void {
  const rejectedID = () => {
    const payment = last()
    return payment && isRejected(payment) ? payment.ID : undefined
  }
  watch(rejectedID, async PrimaryKeyValue => {
    if (!PrimaryKeyValue) return
    const rejected = await GetContractPayRecord({ ProjectID, PrimaryKeyValue }, { quiet: true }).catch(() => undefined)
    if (!rejected || rejectedID() !== PrimaryKeyValue || !isProposed()) return
    const { OutputValue, Description, AnnexFile, PaymentMoney } = rejected
    const content = { OutputValue: OutputValue || '', Description, uploadFile: files.read(AnnexFile) }
    for (const [code, value] of Object.entries(content)) if (isEmpty(details.value[code])) details.value[code] = value
    // The output value has changed the amount.
    await nextTick()
    setAmount(PaymentMoney)
  })
}
