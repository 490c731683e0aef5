import type { Person } from '@/entities/user'

/** Returns the names of a step's approvers. Without any, everyone in the project may decide; in the office, the head of the department. */
export function approverNames(members: readonly Partial<Person>[] | null | undefined, ProjectType?: number): string[] {
  const names = (members ?? []).flatMap(({ UserName }) => UserName || [])
  return names.length ? names : [ProjectType === 0 ? '所有人员' : '部门主管']
}
