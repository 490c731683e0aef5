/** Attachments of records that were filed among the project's documents. */
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import type { RequestContext } from './area'
import { documents, folders, isKept } from './areas/site/documents'
import { newRecord } from './generic'
import { throwHttpError } from './httpError'
import type { Row } from './rows'

interface Archived extends Row {
  Name?: string
  AnnexFile?: string
}

/** The folder at the end of a path like "监理/质量/旁站"; those that are missing are made. */
function folderAt(path: string, call: RequestContext): string | null {
  return path
    .split('/')
    .map(name => name.trim())
    .filter(Boolean)
    .reduce<string | null>((Parent_ID, Name) => {
      const found = folders
        .all(call.scope)
        .find(folder => !folder.Recycle && folder.Name === Name && (folder.Parent_ID ?? null) === Parent_ID)
      return (found ?? folders.insert(call.scope, { ...newRecord(call), Name, Parent_ID })).ID
    }, null)
}

/** Whether the documents still hold a file of the record: a deleted file can be archived again. */
const isArchived = ({ ID }: Row, { scope }: RequestContext): boolean =>
  documents
    .all(scope)
    .some(({ ArchivedFrom, Recycle, ProjectFileClass_ID: folder }) => ArchivedFrom === ID && !Recycle && isKept(folder, scope))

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

/** Files the attachments of a record into the project's documents, once: along a path, or into a chosen folder. */
export const archiving = {
  computed: { IsArchive: isArchived },
  actions: {
    'PUT {ID}/AutoArchive': ({ record, ...call }: Of<unknown>) => archive(record, folderAt(String(call.body.path ?? ''), call), call),
    'POST {ID}/File/{folder}': ({ record, folder, ...call }: Of<{ folder: string }>) =>
      archive(record, folders.find(folder, call.scope)?.ID ?? throwHttpError('请选择文件夹'), call)
  }
}
