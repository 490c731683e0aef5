/** The documents of a menu entry. Each folder and file has a medium (`FileType`). */
import * as api from '@/api/GeneralDocument'
import { folderManager } from '@/shapes/documents/documents'
import { combineFilters, guid, where } from '@/utils/where'

/**
 * The menu token and the medium separate the libraries that share these endpoints: both lists
 * filter by them, and new folders and files are stamped with them.
 */
export const documents = folderManager({
  pages: '/pages/WorkSpace/GeneralDocument',
  adding: '上传',
  // `combineFilters` joins the position in the tree with the library's own condition. Without the
  // second part, the top level would mix the folders of other menu entries and media.
  folders: ({ project: ProjectInfo_ID, folder, token, medium }) =>
    api.ProjectOtherFileClass({
      ProjectInfo_ID,
      where: combineFilters(
        folder ? where`Parent_ID=${guid(folder.ID)}` : where`Parent=${null}`,
        where`FileType=${medium} And NavToken=${token}`
      ),
      order: 'CreatedTime asc'
    }),
  // Files without a folder have a null class, and these make up the top level.
  files: ({ project: ProjectInfo_ID, folder, token, medium }, page) =>
    api.ProjectOtherFile({
      ProjectInfo_ID,
      where: combineFilters(
        folder ? where`ProjectOtherFileClass.ID=${guid(folder.ID)}` : where`ProjectOtherFileClass=${null}`,
        where`FileType=${medium} And NavToken=${token}`
      ),
      order: 'CreatedTime asc',
      ...page
    }),
  // `FileType` and `NavToken` must equal the values that `folders` filters by, or the new folder
  // would not appear in its own list.
  addFolder: ({ project: ProjectInfo_ID, folder, token: NavToken, medium: FileType }, Name) =>
    api.newFileClass({ ProjectInfo_ID, Name, FileType, NavToken, ...(folder && { Parent: { ID: folder.ID } }) }),
  // At the top level the class is an object with a null ID, whereas a new folder there leaves out
  // its `Parent`.
  addFile: ({ project: ProjectInfo_ID, folder, token: NavToken, medium: FileType }, file) =>
    api.addFile({
      ProjectInfo_ID,
      Name: file.FileName,
      AnnexFile: JSON.stringify([file]),
      Length: file.Length,
      FileType,
      NavToken,
      ProjectOtherFileClass: { ID: folder?.ID ?? null }
    }),
  fields: isFolder => [{ code: 'Name', label: isFolder ? '文件夹名称' : '文件名称' }],
  // Filters by ID only, since an ID needs neither medium nor token to be found.
  newest: ({ project: ProjectInfo_ID }, ID, isFolder) =>
    (isFolder ? api.ProjectOtherFileClass : api.ProjectOtherFile)({ ProjectInfo_ID, where: where`ID=${guid(ID)}` }, { quiet: true }),
  // Only the name can change. A folder also sends back the parent it already has.
  edit: ({ project: ProjectInfo_ID }, { ID, Parent }, isFolder, { Name }) =>
    isFolder ? api.PutFileClassName({ ProjectInfo_ID, ID, Name, Parent }) : api.PutFileName({ ProjectInfo_ID, ID, Name }),
  remove: ({ project: ProjectInfo_ID }, { ID }, isFolder) => (isFolder ? api.DeleteFileClass : api.DeleteFile)({ ProjectInfo_ID, ID })
})
