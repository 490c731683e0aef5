/** The photos, documents and recordings that are attached to records. */
import { createHash } from 'node:crypto'
import { readFileSync, writeFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { filesFolder } from '../dataFile'
import { personText } from '../people'
import { table } from '../rows'
import { at, stableId } from './make'
import { userByName } from './people'

/** The path of each file, and its name in the app. */
const sources = {
  aerial: ['pictures/aerial.jpg', '现场航拍'],
  bars: ['pictures/bars.jpg', '钢筋进场'],
  brick: ['pictures/brick.jpg', '二次结构砌筑'],
  certificate: ['pictures/certificate.jpg', '特种作业操作证'],
  cubes: ['pictures/cubes.jpg', '混凝土试块'],
  deck: ['pictures/deck.jpg', '顶板钢筋绑扎'],
  defect: ['pictures/defect.jpg', '墙根蜂窝麻面'],
  facade: ['pictures/facade.jpg', '外架防护'],
  hero: ['pictures/hero.jpg', '项目全景'],
  model: ['pictures/model.jpg', '综合楼模型'],
  modelNote: ['pictures/model-note.jpg', '综合楼模型批注'],
  pit: ['pictures/pit.jpg', '基坑支撑'],
  pour: ['pictures/pour.jpg', '混凝土浇筑现场'],
  props: ['pictures/props.jpg', '高支模架体'],
  rebar: ['pictures/rebar.jpg', '钢筋间距复核'],
  roof: ['pictures/roof.jpg', '屋面卷材铺贴'],
  viewCorner: ['pictures/view-corner.jpg', '东北角'],
  viewRoof: ['pictures/view-roof.jpg', '屋面俯视'],
  viewSouth: ['pictures/view-south.jpg', '南立面'],
  viewWhole: ['pictures/view-whole.jpg', '综合楼全景'],

  chen: ['pictures/faces/chen.jpg', '陈思远'],
  he: ['pictures/faces/he.jpg', '何志强'],
  li: ['pictures/faces/li.jpg', '李慧敏'],
  lin: ['pictures/faces/lin.jpg', '林若溪'],
  sun: ['pictures/faces/sun.jpg', '孙晓燕'],
  wang: ['pictures/faces/wang.jpg', '王建国'],
  zhao: ['pictures/faces/zhao.jpg', '赵文博'],
  zhou: ['pictures/faces/zhou.jpg', '周立群'],

  contract: ['files/contract.pdf', '施工总承包合同'],
  monthlyReport: ['files/monthly-report.docx', '监理月报（第 13 期）'],
  pitPlan: ['files/pit-plan.pdf', '深基坑土方开挖专项施工方案'],
  pourOrder: ['files/pour-order.pdf', '混凝土浇筑令（东区车库二段）'],
  quantities: ['files/quantities.xlsx', '第 9 期工程量计算表'],
  sample: ['files/sample.pdf', '附件样张'],
  sealBuilder: ['files/seal-builder.png', '总承包项目部章'],
  sealCost: ['files/seal-cost.png', '造价咨询专用章'],
  sealDocuments: ['files/seal-documents.png', '资料专用章'],
  sealSafety: ['files/seal-safety.png', '安全监理章'],
  sealSite: ['files/seal-site.png', '监理项目部章'],
  signHe: ['files/sign-he.png', '何志强签名'],
  signLi: ['files/sign-li.png', '李慧敏签名'],
  signWang: ['files/sign-wang.png', '王建国签名'],
  siteWalk: ['files/site-walk.mp4', '浇筑现场巡查'],
  testReport: ['files/test-report.pdf', '钢筋原材检测报告 GJ-1046'],
  voiceNote: ['files/voice-note.wav', '现场语音说明']
} as const
export type FileKey = keyof typeof sources

const types: Record<string, string> = {
  '.docx': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  '.jpg': 'image/jpeg',
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.wav': 'audio/wav',
  '.xlsx': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'
}

/** The upload time of the files. Its unusual seconds let `datedFiles` find them. */
const storedAt = at(30, '09:00').replace(/\d\d$/, '17')

const here = fileURLToPath(new URL('.', import.meta.url))

export function storeFiles(): void {
  for (const [key, [path, FileName]] of Object.entries(sources)) {
    const bytes = readFileSync(join(here, path))
    const Suffix = extname(path)
    const FileID = stableId('file', key)
    writeFileSync(join(filesFolder, FileID), bytes)
    table('File').insert('', {
      ID: FileID,
      FileID,
      fileName: FileName + Suffix,
      FileName,
      Suffix,
      ContentType: types[Suffix],
      Length: bytes.length,
      MD5Code: createHash('md5').update(bytes).digest('hex'),
      CreatedTime: storedAt,
      CreatedUserInfo: personText(userByName('冯雨晴'))
    })
  }
}

/** Sets the upload time of a record's files to that of the record. */
export const datedFiles = (fields: Record<string, unknown>, time: string): Record<string, unknown> =>
  JSON.parse(JSON.stringify(fields).replaceAll(storedAt, time))

function record(key: FileKey) {
  const { ID, ...file } = table('File').find(stableId('file', key)) ?? {}
  return file
}

/** The file in the format of a field with a single file. */
export const fileText = (key: FileKey): string => JSON.stringify(record(key))
const isDocument = (path: string) => /^files.*(pdf|docx|xlsx)$/.test(path)

/** A file with another name. A document is replaced by a sample page, as its content has a different title. */
function renamed(key: FileKey, FileName: string) {
  const [path, title] = sources[key]
  return { ...record(isDocument(path) && FileName !== title ? 'sample' : key), FileName }
}
/** The IDs of the documents, which describe the main project. */
const documents = new Set(Object.entries(sources).flatMap(([key, [path]]) => (isDocument(path) ? stableId('file', key) : [])))
/** Replaces the documents of a record by sample pages. */
export const withSamples = (AnnexFile: string): string =>
  JSON.stringify(
    parseList<FileRecord>(AnnexFile).map(file => (documents.has(file.FileID) ? { ...record('sample'), FileName: file.FileName } : file))
  )

export type Attachment = FileKey | [FileKey, name: string]
/** The files of a record. Some have their own name there. */
export const attachmentsJson = (...keys: Attachment[]): string =>
  JSON.stringify(keys.map(key => (typeof key === 'string' ? record(key) : renamed(...key))))
