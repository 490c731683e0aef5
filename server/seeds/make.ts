/** Helpers for all seeds: stable IDs, times relative to today, and values in turn. */
import { createHash } from 'node:crypto'
import { now, timeText } from '../clock'

/** Returns the same ID for the same names, so that links and tests can refer to a record. */
export function stableId(...names: (string | number)[]): string {
  const digest = createHash('md5').update(names.join('/')).digest('hex')
  return digest.replace(/(.{8})(.{4}).(.{3}).(.{3})(.{12})/, '$1-$2-4$3-8$4-$5')
}

/** Returns the date this many days ago. Negative numbers are in the future. */
export const dateDaysAgo = (daysAgo: number): string => timeText(Date.now() - daysAgo * 86_400_000).slice(0, 10)

/** Returns the month this many months ago. */
export function month(monthsAgo: number): string {
  const [year = 0, number = 0] = dateDaysAgo(0).split('-').map(Number)
  return new Date(Date.UTC(year, number - 1 - monthsAgo)).toISOString().slice(0, 7)
}

/** Returns a time on this day. Past events are never in the future, even if the database is filled early in the morning. */
export function at(daysAgo: number, time: string): string {
  const moment = `${dateDaysAgo(daysAgo)}T${time}:00`
  return daysAgo >= 0 && moment > now() ? now() : moment
}

export const pickCyclic = <T>(from: readonly T[], turn: number): T => from[turn % from.length] as T

export const list = <T>(length: number, make: (turn: number) => T): T[] => Array.from({ length }, (_, turn) => make(turn))
