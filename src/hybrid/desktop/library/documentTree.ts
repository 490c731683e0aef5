/*
 * Turns a project's flat list of folders, without the recycled ones, into linked tree nodes under
 * an added root for all files.
 */
import { getDocumentClasses } from '@/api/DocumentFrm'
import { where } from '@/utils/where'

interface FolderNode {
  id: string | null
  pId: string | null
  name: string
  title: string
  isParent: boolean
}
/** Fetches the document folders of a project, as nodes of a tree. */
export async function DocumentData(ProjectID: string): Promise<FolderNode[]> {
  const classes = await getDocumentClasses({ ProjectID, order: 'OrderNo', where: where`Recycle=false` })
  // Holds each ID that some folder names as its parent, so a folder without subfolders gets
  // `isParent` false.
  const parents = new Set(classes.map(({ ParentClassID }) => ParentClassID))
  const node = (id: string | null, pId: string | null, name: string, isParent: boolean): FolderNode => ({
    id,
    pId,
    name,
    title: name,
    isParent
  })
  return [
    node(null, null, '全部文件', true),
    ...classes.map(({ ClassID, ParentClassID, ClassName }) => node(ClassID, ParentClassID, ClassName, parents.has(ClassID)))
  ]
}
