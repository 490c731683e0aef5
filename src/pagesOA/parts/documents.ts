/** The documents of the business lines' projects, read-only. */
import { getBidProjectFile, getBidProjectFileClass } from '@/api/BidPro'
import type { AnyRecord, Flags, ListQuery } from '@/api/endpoint'
import { getCostProjectFile, getCostProjectFileClass } from '@/api/OrzContractIndex'
import { GetCostEditingProjectFile, GetCostEditingProjectFileClass } from '@/api/ReviewPro'
import { getSupervisionFile, getSupervisionProjectFileClass } from '@/api/SuperPro'
import { docBrowser } from '@/shapes/documents/documents'
import { guid, where } from '@/utils/where'

type FetchRows = (query: { ProjectInfo_ID: string } & ListQuery & Flags) => Promise<AnyRecord[]>

/**
 * Returns the files of one folder, newest first. Unlike for folders, the folder ID is required
 * here.
 */
const filesOf = (fetchRows: FetchRows) => (ProjectInfo_ID: string, folder: string) =>
  fetchRows({ ProjectInfo_ID, where: where`OrzFileClass_ID=${guid(folder)}`, order: 'CreatedTime desc' })

/** Folders that are fetched one level at a time, without deleted ones. */
const byLevel = (fetchRows: FetchRows) => (ProjectInfo_ID: string, folder?: string) =>
  fetchRows({
    ProjectInfo_ID,
    where: folder ? where`Recycle=${false} And Parent.ID=${guid(folder)}` : where`Recycle=${false} And Parent=${null}`,
    order: 'Sort,UpdatedTime desc'
  })

/** Folders that are fetched all at once. Those with a missing parent are shown at the top level. */
const ofAll = (fetchRows: FetchRows) => async (ProjectInfo_ID: string, folder?: string) => {
  // The condition holds for every row, so the whole tree arrives in one response. Nothing is kept
  // here between calls, so opening another level asks for all folders again.
  const folders = await fetchRows({ ProjectInfo_ID, where: where`1=1`, order: 'Sort' })
  const known = new Set(folders.map(({ ID }) => ID))
  // With a folder given, its direct children remain. Otherwise those remain whose parent isn't in
  // the list, which includes a null parent. If A has no parent, B lies in A and C in a folder that
  // wasn't returned, the top level shows A and C, and opening A shows B.
  return folders.filter(({ Parent_ID }) => (folder ? Parent_ID === folder : !known.has(Parent_ID as string)))
}

/**
 * Shared by three of the browsers; briefingDocuments has its own.
 */
const title = '项目资料'
export const costDocuments = docBrowser({
  title,
  pages: '/pagesOA/WorkSpace/ProjectDocument',
  folders: byLevel(getCostProjectFileClass),
  files: filesOf(getCostProjectFile)
})
export const bidDocuments = docBrowser({
  title,
  pages: '/pagesOA/ZbWorkSpace/ProjectDocument',
  folders: byLevel(getBidProjectFileClass),
  files: filesOf(getBidProjectFile)
})
/**
 * Goes through ofAll, so the query has no Recycle condition, and the levels are separated on the
 * client.
 */
export const supervisionDocuments = docBrowser({
  title,
  pages: '/pagesOA/WorkSpace/PublicProjectDocument',
  folders: ofAll(getSupervisionProjectFileClass),
  files: filesOf(getSupervisionFile)
})
export const briefingDocuments = docBrowser({
  title: '交底资料',
  pages: '/pagesOA/ProcessCostWorkSpace/InformationDisclosure',
  folders: ofAll(GetCostEditingProjectFileClass),
  files: filesOf(GetCostEditingProjectFile)
})
