import { createSubmission } from '@/utils/request'

/**
 * Wraps the function of a button that sends what the user has entered. Calls while it is running get the same result, so a double tap
 * creates only one record. After a lost response, the next call is a retry, even with changed values. Call `restart` when the user has
 * given up and begins something else. Several can run at once on a page: see `keepSubmission`.
 */
export function once<A extends unknown[], T>(run: (...given: A) => Promise<T>, submit = createSubmission()) {
  let running: Promise<T> | undefined
  const runOnce = (...given: A): Promise<T> => {
    running ??= submit(() => run(...given), { opensForms: false }).finally(() => {
      running = undefined
    })
    return running
  }
  const restart = (): void => submit.resume([])
  return Object.assign(runOnce, { restart })
}

/**
 * The same for a button whose form can be saved while another one is still being saved: each form has its own submission. `formOf` returns
 * what identifies the form. See `keepSubmission` for requests after an `await`.
 */
export function onceEach<A extends unknown[], T>(run: (...given: A) => Promise<T>, formOf: (...given: A) => unknown) {
  const submits = new Map<unknown, typeof run>()
  return (...given: A): Promise<T> => {
    const form = formOf(...given)
    const submit = submits.get(form) ?? once(run)
    submits.set(form, submit)
    return submit(...given)
  }
}
