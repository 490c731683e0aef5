/**
 * Pages for folders and their files. `docBrowser` returns three read-only pages: the top-level folders, one folder, and an online document.
 * `folderManager` returns two pages on which the user can also upload, rename, move and delete: the top level, and one that navigates
 * through the folders below it. The descriptions passed to them say which endpoints to use.
 */
import { type Component, defineComponent, h } from 'vue'
import type { FileRecord } from '@/entities/file'
import type { FormField, FormValues } from '@/forms/formList/fields'
import DocumentPage from './DocumentPage.vue'
import FolderManager from './FolderManager.vue'
import FolderPage from './FolderPage.vue'

/** A folder, a stored file, or a document that is stored as markup. */
export interface Doc {
  ID: string
  Name: string
  /** JSON string of a list; its first item is the file. */
  AnnexFile?: unknown
  /** 2 for a folder. */
  FileType?: number
  /** The parent folder. */
  Parent?: unknown
  Content?: string
  UpdatedTime?: string
  Length?: number
  /** Whether it is marked. The list shows a check mark then. */
  IsCollet?: boolean
  Revision?: string
}

export interface Browser {
  title: string
  /** Path of the pages' folder, which contains a page of the same name, "document" and "docdetail". */
  pages: string
  /** Loads the subfolders of `folder`, or the top-level folders. */
  folders(project: string, folder?: string): Promise<readonly unknown[]>
  files(project: string, folder: string): Promise<readonly unknown[]>
}

export const docBrowser = (browser: Browser): { top: Component; folder: Component; document: Component } => ({
  top: defineComponent(() => () => h(FolderPage, { browser })),
  folder: defineComponent(() => () => h(FolderPage, { browser, inside: true })),
  document: defineComponent(() => () => h(DocumentPage, { browser }))
})

/** The folder that is open in a library, and the filter and order of its files. */
export interface FolderView {
  project: string
  /** `undefined` at the top level. */
  folder?: Doc
  /** The menu token. */
  token: string
  /** 0 files, 1 images, 2 videos, 3 audio. */
  medium: number
  /** The sort order of the files. */
  order: string
}

export interface Library {
  /** Defaults to the name of the menu entry. */
  title?: string
  /** Path of the pages' folder, and the name of the first page. */
  pages: string
  /** Title of the action sheet for adding files and folders. */
  adding: string
  folders(at: FolderView): Promise<readonly unknown[]>
  files(at: FolderView, page: { take: number; skip: number }): Promise<readonly unknown[]>
  addFolder(at: FolderView, Name: string): Promise<unknown>
  /** May be repeated after a lost response, and must not add the file twice. */
  addFile(at: FolderView, file: FileRecord): Promise<unknown>
  /** The form fields for editing a folder or a file. */
  fields(isFolder: boolean): FormField[]
  /** Returns the folders, or the files, with this ID: none if it was deleted. */
  newest(at: FolderView, ID: string, isFolder: boolean): Promise<readonly unknown[]>
  edit(at: FolderView, doc: Doc, isFolder: boolean, values: FormValues): Promise<unknown>
  remove(at: FolderView, doc: Doc, isFolder: boolean): Promise<unknown>
  /** Moves it to another folder, or to the top level if `target` is `null`. */
  move?(at: FolderView, doc: Doc, isFolder: boolean, target: { ID: string; Name: string } | null): Promise<unknown>
  /** Whether the files can also be sorted by size. */
  sorts?: boolean
}

export const folderManager = (library: Library): { top: Component; folder: Component } => ({
  top: defineComponent(() => () => h(FolderManager, { library })),
  folder: defineComponent(() => () => h(FolderManager, { library, inside: true }))
})
