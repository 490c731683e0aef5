/** A project's folders and files as a tree, and the result of a selection. */
import { getProjectFileClass, getProjectFiles } from '@/api/commons'
import { buildMeun } from '@/common/trees'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { where } from '@/utils/where'
import { type Place, projectOf } from '../place'

/** A folder, a document, or the root, which has no ID. */
export interface FileNode {
  ID: string | null
  Name?: string
  AnnexFile?: unknown
  children?: FileNode[]
}
/** A document has the name of its first file. */
export type PickedFile = FileRecord & { id?: string }

export interface FolderSettings extends Place {
  title?: string
  /** Returns the node of a single choice, otherwise the files of all ticked nodes. */
  ifRadio?: boolean
  hasFile?: boolean
}

export async function loadFolders(place: Place, withFiles: boolean): Promise<FileNode[]> {
  const projectID = projectOf(place)
  const [folders, files] = await Promise.all([
    getProjectFileClass({ projectID }, { quiet: true }),
    withFiles ? getProjectFiles({ projectID, where: where`Recycle=${false}` }, { quiet: true }) : []
  ])
  const inUse = folders.filter(({ Recycle }) => !Recycle)
  return [{ ID: null, Name: '全部', children: buildMeun(inUse, files) as FileNode[] }]
}

/** Folders have no files of their own. */
export const filesOf = ({ ID, AnnexFile, children }: FileNode): PickedFile[] =>
  children ? [] : parseList<FileRecord>(AnnexFile).map((file, i) => (i || !ID ? file : { ...file, id: ID }))

/** Returns the files without the one at `index`. Its document's ID passes to the document's next file. */
export function removeFile(files: readonly PickedFile[], index: number): PickedFile[] {
  const id = files[index]?.id
  return files.filter((_, i) => i !== index).map((file, i) => (i === index && id && !file.id ? { ...file, id } : file))
}

/** Groups files by document. Only the first file of a document has the document's ID. */
export function byDocument(files: readonly PickedFile[]): FileNode[] {
  const documents: { ID: string; AnnexFile: PickedFile[] }[] = []
  for (const file of files) {
    const last = documents.at(-1)
    if (last && !file.id) last.AnnexFile.push(file)
    else documents.push({ ID: file.id ?? '', AnnexFile: [file] })
  }
  return documents
}
