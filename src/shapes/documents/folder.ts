import type { Browser, Doc } from './documents'

/** Loads the subfolders of a folder, then its files. Without a folder, those at the top level, where there are no files. */
export async function loadFolder({ folders, files }: Browser, project: string, folder?: string): Promise<Doc[]> {
  const parts = await Promise.all([folders(project, folder), folder ? files(project, folder) : []])
  return parts.flat() as Doc[]
}
