import { parseList } from '@/entities/json'
import type { Browser, Doc } from './documents'

/**
 * Loads the subfolders of a folder, then its files. Without a folder, those at the top level, where there are no files. An empty list of
 * attachments is left out, since only stored files have attachments.
 */
export async function loadFolder({ folders, files }: Browser, project: string, folder?: string): Promise<Doc[]> {
  const parts = await Promise.all([folders(project, folder), folder ? files(project, folder) : []])
  return (parts.flat() as Doc[]).map(doc => (parseList(doc.AnnexFile).length ? doc : { ...doc, AnnexFile: undefined }))
}
