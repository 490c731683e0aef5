/** An error response. The app shows its message to the user. */
export class HttpError extends Error {
  readonly status: 400 | 401 | 403 | 404 | 409 | 413 | 416 | 429 | 501 | 507
  constructor(message: string, status: HttpError['status'] = 400) {
    super(message)
    this.status = status
  }
}

export function throwHttpError(message: string, status?: HttpError['status']): never {
  throw new HttpError(message, status)
}
