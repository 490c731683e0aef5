import { computed, type Ref, ref } from 'vue'
import type { Contract, Instalment } from '@/entities/contract'
import { isInstalment, isProgress, isStageTaken, isTaken, openStages, takenMessage } from '@/entities/payment'
import type { FormField, FormValues } from '@/forms/formList/fields'
import { inStages, paymentsOf } from './application'

const entryOf = ({ ID, Issue, AuditStatus }: Instalment) => ({
  value: ID,
  label: `第${Issue}期`,
  refusal: isTaken({ AuditStatus }) ? takenMessage : undefined
})
const progressNumber: FormField = {
  code: 'IssueType',
  label: '期次选择',
  type: 'digit',
  rexStr: /^[1-9]\d*$/,
  errTips: '期次必须是大于0的整数'
}

/** Returns the number after the highest one that was applied for. */
const nextProgress = (payments: readonly Instalment[]): number =>
  Math.max(0, ...payments.filter(payment => isTaken(payment) && isProgress(payment.PayType)).map(({ Issue }) => Number(Issue) || 0)) + 1

/** What a payment is for: an instalment of the contract, or one of its stages. Of the stages only progress is paid more than once. */
export function useSubject(contract: Ref<Contract | undefined>) {
  const values = ref<FormValues>({})
  const payments = computed(() => (contract.value ? paymentsOf(contract.value) : []))
  const stages = computed(() => (contract.value && inStages(contract.value) ? openStages(payments.value) : undefined))
  const plan = computed(() => payments.value.filter(isInstalment))
  const instalment = computed(() => plan.value.find(({ ID }) => ID === values.value.PeriodMethod))
  const forProgress = computed(() => isProgress(values.value.PayMethod))
  const issue = computed(() => {
    if (!stages.value) return instalment.value?.Issue ?? 0
    return (forProgress.value && Number(values.value.IssueType)) || 1
  })
  const isChosen = ({ PayType, Issue }: Instalment) => PayType === values.value.PayMethod && Issue === issue.value

  const fields = computed<FormField[]>(() => [
    { code: 'ContractName', label: '关联合同', disabled: true, required: false },
    ...(stages.value
      ? ([{ code: 'PayMethod', label: '付款阶段', el: 'picks', list: stages.value }] as const)
      : ([{ code: 'PeriodMethod', label: '期次选择', el: 'picks', list: plan.value.map(entryOf) }] as const)),
    ...(forProgress.value ? [progressNumber] : [])
  ])

  /** Chooses the payment of a rejected application, which it returns, or else the first that is open. */
  function choose({ Name }: Contract, rejectedID?: string): Instalment | undefined {
    const open = payments.value.filter(payment => !isTaken(payment))
    const rejected = open.find(({ ID }) => ID === rejectedID)
    const free = rejected ?? open.find(isInstalment) ?? plan.value[0]
    const chosen = stages.value ? { PayMethod: rejected?.PayType } : { PeriodMethod: free?.ID }
    values.value = { ContractName: Name, IssueType: rejected?.Issue ?? nextProgress(payments.value), ...chosen }
    return rejected
  }

  return {
    values,
    fields,
    stages,
    plan,
    instalment,
    issue,
    choose,
    /** Returns the last application for the chosen payment. */
    last: () => (stages.value ? payments.value.findLast(isChosen) : instalment.value),
    isTaken: (): boolean =>
      stages.value
        ? isStageTaken(payments.value, String(values.value.PayMethod ?? ''), issue.value)
        : Boolean(instalment.value && isTaken(instalment.value))
  }
}
