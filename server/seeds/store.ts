import { organisations, personText, projects } from '../people'
import { table } from '../rows'
import { datedFiles, withSamples } from './files'
import { stableId } from './make'
import { type Name, userByName } from './people'
import { mainProject } from './projects'

export interface Seed extends Record<string, unknown> {
  by: Name
  at: string
}

/** Only the main project has documents with its name. */
const ownFiles = (fields: Record<string, unknown>, scope: string) =>
  scope !== mainProject && String(fields.AnnexFile).startsWith('[')
    ? { ...fields, AnnexFile: withSamples(String(fields.AnnexFile)) }
    : fields

/** Stores records of a project or an organisation in this order, as if their authors had sent them. */
export function store(entity: string, scope: string, seeds: Seed[]): void {
  const home = projects.scopeOf(scope) ? { ProjectInfo_ID: scope } : organisations.find(scope) ? { Organization_ID: scope } : {}
  const rows = table(entity)
  const before = rows.all(scope).length
  for (const [turn, { by, at, ...fields }] of seeds.entries()) {
    rows.insert(scope, {
      ID: stableId(scope, entity, before + turn),
      ...home,
      AuditStatus: 0,
      CreatedTime: at,
      CreatedBy: userByName(by).ID,
      CreatedUserInfo: personText(userByName(by)),
      ...datedFiles(ownFiles(fields, scope), String(fields.CreatedTime ?? at))
    })
  }
}
