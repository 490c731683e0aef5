/**
 * The endpoints of the server, in a file for each group of pages. Every file in these folders is loaded; its default export is an area, or a
 * list of areas, with endpoints at /api:
 *
 *   core/    people, projects, menus, messages, approvals
 *   site/    a project's workspace
 *   office/  the organisation's office
 *   lines/   the business lines, which are managed in the office
 *
 *   // Site diaries
 *   export default [
 *     // Record types without rules of their own. Lists, single records, saving, filters and permissions work by default:
 *     ...plainAreas('ProjectDiary ProjectDiaryClass'),
 *     // Read-only, with a single record for each project:
 *     ...plainAreas('ProjectDiaryInfo', { readOnly: true, shape: 'record' }),
 *     // With rules, or further endpoints. `Rules` in ../area.ts lists all options:
 *     area(diaries, {
 *       // Filters may use these fields even if no record has them yet. Filters over unknown fields are rejected.
 *       fields: diary.fields,
 *       // The table name in approvals, and what approvers read. Demo data needs an approval template: ../seeds/approvals/kinds.ts
 *       approval: { as: ['ProjectDiaries'], summary: readSummary(diary, diarySummary) },
 *       beforeSave: ({ Date }) => (Date ? undefined : throwHttpError('请选择日期')),
 *       actions: { 'POST {ID}/Close': ({ record }) => diaries.update(record.ID, { Closed: true }) }
 *     }),
 *     // A number that is calculated from records. Several files can add endpoints to the same URL:
 *     service('ProjectReportV2', { 'GET DiaryCount': ({ scope }) => diaries.all(scope).length })
 *   ]
 *
 * Code that isn't an area is in their folder `parts`. Demo data has a file in ../seeds/site, office or lines: see ../seeds/index.ts.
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
