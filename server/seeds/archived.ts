/*
 * Creates one archive folder per project and copies the attachments of older agreed supervision
 * records into it as document entries. The folder's ID is computed once and shared by the folder
 * and its files, which also keep the ID of their source record.
 */
import { approvalStates } from '@/entities/approvalStates'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { table } from '../rows'
import type { Site } from './fill'
import { at, stableId } from './make'
import { store } from './store'

const archivable = [
  'ProjectSideStation',
  'ProjectVisitsg',
  'ProjectExitWitness',
  'ProjectAcceptance',
  'ProjectSampleTestimony',
  'ProjectParallelTesting'
]
const newest = 15

/** Archives the files of older approved supervision records in the project's documents. */
export function archiveOldRecords({ project }: Site): void {
  const common = { by: '冯雨晴', at: at(6, '16:48'), UpdatedTime: at(6, '16:48'), Recycle: false, ProjectState: 0 } as const
  const folder = stableId(project, 'archived records')
  store('ProjectFileClass', project, [{ ...common, ID: folder, Name: '监理归档', Parent_ID: null }])
  // The last 15 rows of each table are cut off before the state is checked, so they count whatever
  // their state. Of 40 rows, the first 25 are considered; of 15 or fewer, none.
  const records = archivable
    .flatMap(entity => table(entity).all(project).slice(0, -newest))
    .filter(({ AuditStatus }) => AuditStatus === approvalStates.agreed)
  store(
    'ProjectFiles',
    project,
    records.flatMap(({ ID, AnnexFile }) =>
      parseList<FileRecord>(AnnexFile).map(file => ({
        ...common,
        Name: file.FileName,
        AnnexFile: JSON.stringify([file]),
        Length: file.Length,
        ProjectFileClass_ID: folder,
        ArchivedFrom: ID,
        IsCollet: false,
        Remark: ''
      }))
    )
  )
}
