/** Approval states of a record, in `AuditStatus`. A record that was never sent into an approval is `unsent`. */
export const approvalStates = { unsent: 0, unreviewed: 1, running: 2, agreed: 3, rejected: 4, revoked: 5 } as const

export const isRunning = (state: unknown): boolean => state === approvalStates.unreviewed || state === approvalStates.running

/** Whether a record can be sent into an approval: it never was, or it was rejected or revoked. */
export const isFree = (state: unknown): boolean => !isRunning(state) && state !== approvalStates.agreed
