/** Payments of contracts, as they are applied for. */

/** An amount that a step of the approval has come to. */
export interface PayItem {
  Name: string
  ProjectContractPayRecordItemAmounts: { Amount: number; PayRecordID: string }[]
}

export interface PayRecord {
  ID: string
  Name: string
  PaymentMoney: number
  /** The amount paid. */
  ActualPaymentAmount?: number
  PayType?: string
  AuditStatus: number
  CreatedTime: string
  /** JSON texts of a person, and of a list of files. */
  CreatedUserInfo: string
  AnnexFile?: string
  ProjectContract?: { Name: string; ContractSignedMoney?: number; PaidAmount?: number; AnnexFile?: string } | null
  ProjectContractPayRecordItems?: PayItem[] | null
}
