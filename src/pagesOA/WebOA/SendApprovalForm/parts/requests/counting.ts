/** Values of a request that the server computes from the others. */
import { watch } from 'vue'
import { $tip } from '@/common/tip'
import type { RequestValues } from './request'

type Values = Partial<RequestValues>

/**
 * Sends a request whenever its parameters change. The values are empty until the response arrives,
 * so that the form never shows an old result with new times.
 */
export function useCounted<Q extends object>(
  values: Values,
  empty: Values,
  parameters: () => Q | undefined,
  fetchResult: (parameters: Q) => Promise<Values>
): () => Promise<void> {
  let pending: Promise<void> = Promise.resolve()

  function count(): void {
    Object.assign(values, empty)
    const now = parameters()
    const current: Promise<void> = now
      ? fetchResult(now).then(counted => {
          if (current === pending) Object.assign(values, counted)
        })
      : Promise.resolve()
    pending = current
  }
  watch(() => JSON.stringify(parameters()), count)

  return async function settle() {
    await pending.catch(count)
    await pending
  }
}

interface Times {
  BeginTime: string
  EndTime: string
}

/** `more` contains further parameters. */
export function useDuration<M extends object>(
  values: Values,
  more: () => M,
  fetchResult: (times: Times & M) => Promise<{ TotalDays: number; TotalHours: number }>
): () => Promise<void> {
  watch([() => values.BeginTime, () => values.EndTime], ([from, until]) => {
    if (!from || !until || from < until) return
    values.EndTime = ''
    $tip.toast('结束时间小于或等于开始时间，请重新选择！')
  })
  const parameters = () => {
    const { BeginTime, EndTime } = values
    return BeginTime && EndTime && BeginTime < EndTime ? { BeginTime, EndTime, ...more() } : undefined
  }
  return useCounted(values, { TotalDays: '', TotalHours: '' }, parameters, async times => {
    const { TotalDays, TotalHours } = await fetchResult(times)
    return { TotalDays: TotalDays.toFixed(2), TotalHours: TotalHours.toFixed(1) }
  })
}
