/** The error of a failed request: rejected by the server, without a response, or with an invalid one. */
export class ApiError extends Error {
  override readonly name = 'ApiError'
  /** The HTTP status. Missing if there was no response. */
  readonly status: number | undefined
  constructor(message: string, status?: number) {
    super(message)
    this.status = status
  }
}

/** No response has arrived, not even an invalid one. */
export class NoResponseError extends ApiError {}

/** The server has redirected a write to its own https URL. */
export class HttpsError extends ApiError {
  constructor(
    message: string,
    /** The server's origin from now on. */
    readonly origin: string
  ) {
    super(message)
  }
}

/** The server may have carried out the failed request: its response was lost, or comes from a broken server or gateway. */
export const mayBeStored = (error: unknown): boolean => error instanceof ApiError && !(error.status && error.status < 500)

/** Returns the server's reason if the user has no right to the data, which another try won't change. */
export const denialOf = (error: unknown): string | undefined =>
  error instanceof ApiError && error.status === 403 ? error.message : undefined

/** Returns the message for the user for any error. */
export const errorText = (error: unknown): string => (error instanceof Error && error.message) || '请求错误'

/** The server's message when it rejects an edit that was merged with an old revision of the record. */
export const editConflict = '该数据刚被他人修改，请重新保存'
export const isEditConflict = (error: unknown): boolean =>
  error instanceof ApiError && error.status === 409 && error.message === editConflict

/** The server has rejected what a page offered: its record may have changed since, or been deleted. */
export const isRejected = (error: unknown): boolean => isOutdated(error) || (error instanceof ApiError && error.status === 400)

/** The server doesn't have what was requested, or no longer, which another try won't change. */
export const isMissing = (error: unknown): boolean => error instanceof ApiError && error.status === 404

/** The record of a rejected request has been deleted, or is no longer in the state that the user saw. */
export const isOutdated = (error: unknown): boolean => isMissing(error) || (error instanceof ApiError && error.status === 409)
