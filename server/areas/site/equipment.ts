/** Stamps and certified workers. */
import { area, plainAreas } from '../../area'
import { type Row, table } from '../../rows'

interface Stamp extends Row {
  NO?: string
}
const stamps = table<Stamp>('ProjectStampManage')

/** Returns the next free number in a project, such as "YZ-006". */
function nextNumber(project: string): string {
  const last = Math.max(0, ...stamps.all(project).map(({ NO }) => Number(/^YZ-(\d+)$/.exec(NO ?? '')?.[1] ?? 0)))
  return `YZ-${String(last + 1).padStart(3, '0')}`
}

export default [area(stamps, { beforeSave: ({ NO }, { scope }) => ({ NO: NO || nextNumber(scope) }) }), ...plainAreas('ProjectWorker')]
