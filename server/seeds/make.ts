/** What all seeds are made with: IDs that stay the same, times around today, and words taken in turn. */
import { createHash } from 'node:crypto'
import { now, timeText } from '../clock'

/** The same ID for the same names, so that a link or a test can name a record. */
export function stableId(...names: (string | number)[]): string {
  const digest = createHash('md5').update(names.join('/')).digest('hex')
  return digest.replace(/(.{8})(.{4}).(.{3}).(.{3})(.{12})/, '$1-$2-4$3-8$4-$5')
}

/** The day that lies so many days before today; below 0 after it. */
export const day = (daysAgo: number): string => timeText(Date.now() - daysAgo * 86_400_000).slice(0, 10)

/** The month that lies so many months before this one. */
export function month(monthsAgo: number): string {
  const [year = 0, number = 0] = day(0).split('-').map(Number)
  return new Date(Date.UTC(year, number - 1 - monthsAgo)).toISOString().slice(0, 7)
}

/** A moment of such a day. What has happened never lies ahead, however early the database is filled. */
export function at(daysAgo: number, time: string): string {
  const moment = `${day(daysAgo)}T${time}:00`
  return daysAgo >= 0 && moment > now() ? now() : moment
}

export const pickCyclic = <T>(from: readonly T[], turn: number): T => from[turn % from.length] as T

export const list = <T>(length: number, make: (turn: number) => T): T[] => Array.from({ length }, (_, turn) => make(turn))
