/**
 * Folders and their files. `docBrowser` makes three pages that only read: the top folders, a folder, and an online document.
 * `folderManager` makes two in which the user also uploads, renames, moves and deletes: the top, and one that walks through
 * the folders below. Both say only where folders and files come from.
 */
import { type Component, defineComponent, h } from 'vue'
import type { FileRecord } from '@/entities/file'
import type { FormField, FormValues } from '@/forms/formList/fields'
import DocumentPage from './DocumentPage.vue'
import FolderManager from './FolderManager.vue'
import FolderPage from './FolderPage.vue'

/** A folder, a stored file, or a document that is kept as markup. */
export interface Doc {
  ID: string
  Name: string
  /** JSON text of a list; the first is the file. */
  AnnexFile?: unknown
  /** 2 for a folder. */
  FileType?: number
  /** The folder above. */
  Parent?: unknown
  Content?: string
  UpdatedTime?: string
  Length?: number
  /** Marked by somebody. */
  IsCollet?: boolean
}

export interface Browser {
  title: string
  /** The folder of its pages: one of its name, "document" and "docdetail". */
  pages: string
  /** Those in a folder, or at the top. */
  folders(project: string, folder?: string): Promise<readonly unknown[]>
  files(project: string, folder: string): Promise<readonly unknown[]>
}

export const docBrowser = (browser: Browser): { top: Component; folder: Component; document: Component } => ({
  top: defineComponent(() => () => h(FolderPage, { browser })),
  folder: defineComponent(() => () => h(FolderPage, { browser, inside: true })),
  document: DocumentPage
})

/** Where the user is in a library. */
export interface Shelf {
  project: string
  /** None at the top. */
  folder?: Doc
  /** The menu entry's token. */
  token: string
  /** 0 files, 1 pictures, 2 videos, 3 sound. */
  medium: number
  /** The order of the files. */
  order: string
}

export interface Library {
  /** Where it isn't the name of the menu entry. */
  title?: string
  /** The folder of its pages, and the name of the first. */
  pages: string
  /** Over the ways to add something. */
  adding: string
  folders(at: Shelf): Promise<readonly unknown[]>
  files(at: Shelf, page: { take: number; skip: number }): Promise<readonly unknown[]>
  addFolder(at: Shelf, Name: string): Promise<unknown>
  /** Called again where the answer was lost: the file must not stand there twice. */
  addFile(at: Shelf, file: FileRecord): Promise<unknown>
  /** The form fields of a folder, and of a file. */
  fields(isFolder: boolean): FormField[]
  edit(at: Shelf, doc: Doc, isFolder: boolean, values: FormValues): Promise<unknown>
  remove(at: Shelf, doc: Doc, isFolder: boolean): Promise<unknown>
  /** Into another folder, or to the top. */
  move?(at: Shelf, doc: Doc, isFolder: boolean, target: { ID: string; Name: string } | null): Promise<unknown>
  /** Whether its files can also be ordered by size. */
  sorts?: boolean
}

export const folderManager = (library: Library): { top: Component; folder: Component } => ({
  top: defineComponent(() => () => h(FolderManager, { library })),
  folder: defineComponent(() => () => h(FolderManager, { library, inside: true }))
})
