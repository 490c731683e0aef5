/**
 * What the server answers, in a file for each package of pages. A file is found by lying in one of these folders; what
 * it exports as its default answers at /api:
 *
 *   core/    people, projects, menus, messages, approvals
 *   site/    a project's workspace
 *   office/  the organisation's office
 *   lines/   the business lines that are run from the office
 *
 *   // Site diaries
 *   export default [
 *     // Lists, single records, saving, filters and rights come by themselves:
 *     ...plainAreas('ProjectDiary ProjectDiaryClass'),
 *     // Only read by the app, one for each project:
 *     ...plainAreas('ProjectDiaryInfo', { readOnly: true, shape: 'record' }),
 *     // With rules, or endpoints of its own. `Rules` in ../area.ts tells what else an area can say:
 *     area(diaries, {
 *       // Also what no record may have yet: a filter over an unknown field is refused.
 *       fields: diary.fields,
 *       // The name of its records in approvals. Demo data needs an approval template: ../seeds/approvals/kinds.ts
 *       approval: { as: ['ProjectDiaries'] },
 *       beforeSave: ({ Date }) => (Date ? undefined : throwHttpError('请选择日期')),
 *       actions: { 'POST {ID}/Close': ({ record }) => diaries.update(record.ID, { Closed: true }) }
 *     }),
 *     // A figure, worked out from the records. Several files may answer below one address:
 *     service('ProjectReportV2', { 'GET DiaryCount': ({ scope }) => diaries.all(scope).length })
 *   ]
 *
 * Demo data has a file in ../seeds/site, office or lines; ../seeds/index.ts tells how.
 */
import { type Area, registerAreas } from '../area'
import { modulesIn } from '../modules'

const folders = ['core', 'site', 'office', 'lines']

async function areasOf(folder: string, file: string): Promise<Area[]> {
  const { default: own } = (await import(`./${folder}/${file}.ts`)) as { default?: Area | Area[] }
  if (!own) throw new Error(`server/areas/${folder}/${file}.ts has no default export`)
  return [own].flat()
}

export const areas: Area[] = (
  await Promise.all(folders.flatMap(folder => modulesIn(new URL(folder, import.meta.url)).map(file => areasOf(folder, file))))
).flat()
// Here and not in `area()`: the development server loads an edited file again, and its old rules must not stay.
registerAreas(areas)
