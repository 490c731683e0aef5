/** Loads the members of an organisation or a project, sorted by pinyin. */
import { getOrzMember, getSysUserInfo } from '@/api/commons'
import { isActive, type Person, placeOf } from '@/entities/user'
import type { Ordered } from './order.worker'

interface Member extends Person {
  Phone?: string | null
  /** Role and department in the project */
  place?: string
}
export interface Contact {
  /** Unlike the person, it is unique: a server may list a member of two departments twice. */
  key: number
  person: Member
  /** First letter of the name in pinyin, or "#" */
  letter: string
}

function order(names: string[]): Promise<Ordered[]> {
  const worker = new Worker(new URL('./order.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<Ordered[]>((done, fail) => {
    worker.onmessage = ({ data }) => done(data)
    worker.onerror = fail
    worker.postMessage(names)
  }).finally(() => worker.terminate())
}

async function members(owner: string, apiType: string): Promise<Member[]> {
  const quiet = { quiet: true }
  if (apiType !== 'ProSysUser') return getOrzMember({ id: owner }, quiet)
  const all = await getSysUserInfo({ id: owner }, quiet)
  return all.filter(isActive).map(member => ({ ...member.SysUser, place: placeOf(member) }))
}

export async function loadContacts(owner: string, apiType: string): Promise<Contact[]> {
  const people = await members(owner, apiType)
  const ordered = await order(people.map(({ UserName }) => UserName ?? ''))
  return ordered.flatMap(([key, letter]) => {
    const person = people[key]
    return person ? { key, person, letter } : []
  })
}
