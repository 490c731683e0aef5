/** Archiving: copies the attachments of a record into the project's documents. */
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { duringApproval, type RequestContext } from './area'
import { type Document, documents, type Folder, folders, isKept, mustBeKept } from './areas/site/documents'
import { createIndex } from './groupBy'
import { throwHttpError } from './httpError'
import type { Row } from './rows'
import { newRecord } from './saving'

interface Archived extends Row {
  Name?: string
  AnnexFile?: string
}

/** Returns the ID of the folder at a path such as "监理/质量/旁站", and creates missing folders. */
function ensureFolder(path: string, call: RequestContext): string | null {
  let parent: string | null = null
  for (const Name of path.split('/').map(part => part.trim())) {
    if (!Name) continue
    const isWanted = (folder: Folder) => !folder.Recycle && folder.Name === Name && (folder.Parent_ID ?? null) === parent
    const existing = folders.all(call.scope).find(isWanted)
    const folder: Row = existing ?? folders.insert(call.scope, { ...newRecord(call), Name, Parent_ID: parent })
    parent = folder.ID
  }
  return parent
}

const archivedFrom = createIndex<Document>(({ ArchivedFrom }) => ArchivedFrom)
/** Computed from the documents, so that a record can be archived again after its files were deleted there. */
const isArchived = ({ ID }: Row, { scope }: RequestContext): boolean =>
  archivedFrom(documents.all(scope), ID).some(({ Recycle, ProjectFileClass_ID: folder }) => !Recycle && isKept(folder, scope))

function archive(record: Archived, folder: string | null, call: RequestContext): Row {
  const files = parseList<FileRecord>(record.AnnexFile)
  if (!files.length) throwHttpError(`${record.Name ?? ''}没有需要归档的文件!`)
  if (isArchived(record, call)) throwHttpError(`${record.Name ?? ''}已归档,不需要重复归档操作！`)
  for (const file of files) {
    const document = { Name: file.FileName, AnnexFile: JSON.stringify([file]), Length: file.Length, ProjectFileClass_ID: folder }
    documents.insert(call.scope, { ...newRecord(call), ...document, ArchivedFrom: record.ID })
  }
  return call.shown(record)
}

type Of<P> = RequestContext & { record: Archived } & P

/** For the areas of archivable records: `uses: archiving`. The target is a path or a selected folder. */
export const archiving = {
  computed: { IsArchive: isArchived },
  actions: {
    'PUT {ID}/AutoArchive': duringApproval(({ record, ...call }: Of<unknown>) =>
      archive(record, ensureFolder(String(call.body.path ?? ''), call), call)
    ),
    'POST {ID}/File/{folder}': duringApproval(({ record, folder, ...call }: Of<{ folder: string }>) => {
      mustBeKept(folders, folder, call.scope)
      return archive(record, folder, call)
    })
  }
}
