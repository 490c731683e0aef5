import { flag, number } from '@/entities/codecs'
import { area, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { type Branch, parentOf } from '../../manualOrder'
import { type Row, type Table, table } from '../../rows'

export interface Folder extends Branch {
  Name: string
  /** Whether the file is in the bin. */
  Recycle?: boolean
}
export interface Document extends Row {
  Name: string
  /** JSON text of a list with a single file. */
  AnnexFile: string
  Recycle?: boolean
  /** The record to which the file was attached. */
  ArchivedFrom?: string
  /** The file's folder. Its field name differs between record types. */
  [folder: `${string}_ID`]: unknown
}

/** The project's documents, including archived attachments. */
export const folders = table<Folder>('ProjectFileClass')
export const documents = table<Document>('ProjectFiles')
const typedFolders = table<Folder>('ProjectOtherFileClass')

/** Deleted files and folders are moved to the bin, which no page shows. */
const toBin = (rows: Table<Folder> | Table<Document>) => ({
  'DELETE {ID}': ({ record }: { record: Row }) => rows.update(record.ID, { Recycle: true })
})

/** Whether neither the folder nor one of its parents was deleted. */
export function isKept(id: unknown, scope: string, classes = folders): boolean {
  if (!id) return true
  const folder = classes.find(String(id), scope)
  return Boolean(folder && !folder.Recycle && isKept(folder.Parent_ID, scope, classes))
}

/** Another user may have deleted the folder that a user has open. Files that are added to it would be lost. */
export function mustBeKept(classes: Table<Folder>, id: unknown, scope: string): void {
  if (!isKept(id, scope, classes)) throwHttpError('该文件夹不存在或已被删除')
}

const requireName = ({ Name }: Folder | Document) => Name?.trim() || throwHttpError('名称没有填写')

const browser = (classes: Table<Folder>, files: Table<Document>) => [
  area(classes, {
    visible: ({ ID }, { scope }) => isKept(ID, scope, classes),
    fields: { Recycle: flag },
    entered: ['UpdatedTime'],
    relations: { Parent: classes },
    children: [
      [classes, 'Parent_ID'],
      [files, `${classes.entity}_ID`]
    ],
    computed: {
      Children: ({ ID: folder }, { scope }) =>
        classes
          .all(scope)
          .filter(({ Parent_ID }) => Parent_ID === folder)
          .map(({ ID }) => ({ ID }))
    },
    beforeSave(folder, { scope }) {
      requireName(folder)
      parentOf(classes, folder, scope)
      mustBeKept(classes, folder.Parent_ID, scope)
      return undefined
    },
    actions: toBin(classes)
  }),
  area(files, {
    visible: (file, { scope }) => !file.Recycle && isKept(file[`${classes.entity}_ID`], scope, classes),
    relations: { [classes.entity]: classes },
    fields: { Length: number, Recycle: flag },
    entered: ['UpdatedTime'],
    beforeSave(file, { scope }, old) {
      requireName(file)
      mustBeKept(classes, file[`${classes.entity}_ID`], scope)
      return { ArchivedFrom: old?.ArchivedFrom }
    },
    actions: toBin(files)
  })
]

export default [
  ...browser(folders, documents),
  ...browser(typedFolders, table('ProjectOtherFile')),
  service('EngineeringData', {
    'GET Class': ({ scope }) =>
      folders
        .all(scope)
        .filter(({ ID }) => isKept(ID, scope))
        .map(({ ID, Parent_ID, Name }) => ({ ClassID: ID, ParentClassID: Parent_ID, ClassName: Name }))
  })
]
