import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import type { RequestContext } from './area'
import { documents, folders } from './areas/site/documents'
import { newRecord } from './generic'
import { throwHttpError } from './httpError'
import type { Row, Table } from './rows'

interface Archived extends Row {
  Name?: string
  AnnexFile?: string
  IsArchive?: boolean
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

function archive(rows: Table<Archived>, record: Archived, folder: string | null, call: RequestContext): Archived {
  const files = parseList<FileRecord>(record.AnnexFile)
  if (!files.length) throwHttpError(`${record.Name ?? ''}没有需要归档的文件!`)
  if (record.IsArchive) throwHttpError(`${record.Name ?? ''}已归档,不需要重复归档操作！`)
  for (const file of files) {
    const document = { Name: file.FileName, AnnexFile: JSON.stringify([file]), Length: file.Length, ProjectFileClass_ID: folder }
    documents.insert(call.scope, { ...newRecord(call), ...document })
  }
  return rows.update(record.ID, { IsArchive: true })
}

type Of<P> = RequestContext & { record: Archived } & P

/** Files the attachments of a record into the project's documents, once: along a path, or into a chosen folder. */
export const archiving = (rows: Table<Archived>) => ({
  'PUT {ID}/AutoArchive': ({ record, ...call }: Of<unknown>) => archive(rows, record, folderAt(String(call.body.path ?? ''), call), call),
  'POST {ID}/File/{folder}': ({ record, folder, ...call }: Of<{ folder: string }>) =>
    archive(rows, record, folders.find(folder, call.scope)?.ID ?? throwHttpError('请选择文件夹'), call)
})
