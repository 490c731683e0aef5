/** The project's documents, which include the archived attachments of records. */
import * as api from '@/api/DocumentFrm'
import { folderManager } from '@/shapes/documents/documents'
import { guid, where } from '@/utils/where'

/**
 * Shared by the folder and the file form. `as const` keeps the literal types, which a plain object
 * would widen to string.
 */
const time = { code: 'UpdatedTime', label: '时间', el: 'date', timeType: 'datetime-all', required: false } as const

/**
 * Folders and files are separate kinds of records with separate endpoints. The callbacks that
 * handle both receive `isFolder` and choose the endpoint by it.
 */
export const documents = folderManager({
  title: '项目资料',
  pages: '/pages/WorkSpace/DocumentFrm',
  adding: '上传至项目资料',
  sorts: true,
  // At the top level there is no `folder`, so the filter asks for a null parent. Both branches
  // keep out records marked with `Recycle`.
  folders: ({ project: ProjectInfo_ID, folder }) =>
    api.getProjectFileClass({
      ProjectInfo_ID,
      where: folder ? where`Recycle=${false} And Parent.ID=${guid(folder.ID)}` : where`Recycle=${false} And Parent=${null}`,
      order: 'UpdatedTime desc'
    }),
  // The order comes from the caller here, while the folders keep a fixed one. `page` is spread
  // last, so its keys would win over the ones above.
  files: ({ project: ProjectInfo_ID, folder, order }, page) =>
    api.getProjectFiles({
      ProjectInfo_ID,
      where: folder
        ? where`Recycle=${false} And ProjectFileClass.ID=${guid(folder.ID)}`
        : where`Recycle=${false} And ProjectFileClass=${null}`,
      order,
      ...page
    }),
  // At the top level the spread of an undefined `folder` adds nothing, so the request has no
  // `Parent` key at all.
  addFolder: ({ project: ProjectInfo_ID, folder }, Name) =>
    api.newProjectFileClass({ ProjectInfo_ID, Name, ProjectState: 0, ...(folder && { Parent: { ID: folder.ID } }) }),
  // `AnnexFile` holds a JSON array even though each record gets just one file.
  addFile: ({ project: ProjectInfo_ID, folder }, file) =>
    api.addFile({
      ProjectInfo_ID,
      Name: file.FileName,
      AnnexFile: JSON.stringify([file]),
      length: file.Length,
      ProjectFileClass: folder ? { ID: folder.ID } : null,
      ProjectState: 0
    }),
  fields: isFolder =>
    isFolder
      ? [{ code: 'Name', label: '文件夹名称' }, time]
      : [
          { code: 'Name', label: '文件名称' },
          { code: 'Remark', label: '备注', el: 'textArea', placeholder: '请输入', required: false },
          time
        ],
  // Looks the record up by its ID alone, without the `Recycle` condition of the lists.
  newest: ({ project: ProjectInfo_ID }, ID, isFolder) =>
    (isFolder ? api.getProjectFileClass : api.getProjectFiles)({ ProjectInfo_ID, where: where`ID=${guid(ID)}` }, { quiet: true }),
  // `Remark` goes out for files only, which matches the form: `fields` offers it for files but not
  // for folders.
  edit: ({ project: ProjectInfo_ID }, { ID, Parent }, isFolder, { Name, Remark, UpdatedTime }) =>
    isFolder
      ? api.setClass({ ProjectInfo_ID, ID, Name, Parent, UpdatedTime })
      : api.setFiles({ ProjectInfo_ID, ID, Name, Remark, UpdatedTime }),
  remove: ({ project: ProjectInfo_ID }, { ID }, isFolder) => (isFolder ? api.DeleteClass : api.DeleteFile)({ ProjectInfo_ID, ID }),
  // A folder takes the target itself as its parent, while a file takes an object with the target's
  // ID. Without a target, the file's class gets an explicit null ID, which moves it to the top
  // level.
  move: ({ project: ProjectInfo_ID }, { ID }, isFolder, target) =>
    isFolder
      ? api.classMove({ ProjectInfo_ID, ID, Parent: target })
      : api.move({ ProjectInfo_ID, ID, ProjectFileClass: { ID: target?.ID ?? null } })
})
