/*
 * Fills two pairs of tables with trees of folders and files: the project's own documents, and for
 * the main site also documents by type. storeContent walks a Folder from the top down, since
 * subfolders and files need the ID of the folder that holds them. The root is not stored itself;
 * its content gets null as parent. The fields in extra are copied to each row and keep apart the
 * trees that share a pair of tables.
 */
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { sumOf } from '@/entities/numbers'
import { siteMeeting } from '../calendar'
import { type Attachment, attachmentsJson, type FileKey } from '../files'
import type { Site } from '../fill'
import { at, pickCyclic, stableId } from '../make'
import type { Name } from '../people'
import { tokenOf } from '../projectMenu'
import { store } from '../store'
import { paymentsApplied } from './parts/contracts'

/** A folder with its subfolders and files. Each file has its content. A document can have several files: the first one bears its name. */
interface Folder {
  /**
   * The name is empty for a root, where nothing reads it.
   */
  name: string
  folders?: Folder[]
  files?: [name: string, content: FileKey, ...others: Attachment[]][]
  /** The number of days between its files. */
  every?: number
}

/** Returns a series of files. */
const series = (count: number, name: (number: number) => string, ...contents: FileKey[]): Folder['files'] =>
  Array.from({ length: count }, (_, turn) => [name(count - turn), pickCyclic(contents, turn)])

/**
 * A series counts down, so the highest number comes first and gets the latest time: 建施-06 stands
 * before 建施-01. The minutes turn this round for siteMeeting, where n = 9 asks for meeting 1. The
 * number of monthly reports follows the age of the site: 100 days give 3, and less than 30 days
 * give an empty folder.
 */
const projectFolder = (site: Site): Folder => ({
  name: '',
  folders: [
    {
      name: '施工图纸',
      folders: [
        { name: '建筑', files: series(6, n => `建施-${String(n).padStart(2, '0')} 平面图`, 'contract') },
        { name: '结构', files: series(5, n => `结施-${String(n).padStart(2, '0')} 梁板配筋图`, 'contract') },
        { name: '机电', files: series(4, n => `机施-${String(n).padStart(2, '0')} 管线平面图`, 'contract') }
      ]
    },
    {
      name: '专项方案',
      files: [
        ['深基坑土方开挖专项施工方案', 'pitPlan', ['testReport', '专家论证意见'], ['quantities', '土方工程量计算表']],
        ...(series(4, n => `高支模专项方案（第 ${n} 版）`, 'pitPlan') ?? [])
      ]
    },
    { name: '检测报告', files: series(32, n => `钢筋原材检测报告 GJ-${1014 + n}`, 'testReport') },
    { name: '监理旁站记录', files: series(12, n => `旁站记录 ${n} 期`, 'pourOrder') },
    { name: '会议纪要', files: series(9, n => `${siteMeeting(site, 10 - n).title}纪要`, 'monthlyReport'), every: 7 },
    { name: '监理月报', files: series(Math.floor(site.begun / 30), n => `监理月报（第 ${n} 期）`, 'monthlyReport'), every: 30 },
    {
      name: '合同与造价',
      files: [
        ['施工总承包合同', 'contract'],
        [`第 ${paymentsApplied(site)} 期工程量计算表`, 'quantities']
      ]
    },
    {
      name: '影像资料',
      files: [
        ['现场航拍', 'aerial'],
        ['浇筑现场巡查', 'siteWalk'],
        ['现场语音说明', 'voiceNote']
      ]
    }
  ],
  files: [
    ['项目全景', 'hero'],
    ['混凝土浇筑令（东区车库二段）', 'pourOrder'],
    ...(series(18, n => `工程联系单 ${String(n + 40).padStart(3, '0')}`, 'pourOrder') ?? [])
  ]
})

/** The types of documents: 0 files, 1 pictures, 2 videos, 3 sound. */
const typed: [menu: string, kind: number, content: Folder][] = [
  [
    '监理资料',
    0,
    {
      name: '',
      folders: [
        { name: '监理规划与细则', files: series(5, n => `监理实施细则 ${n}`, 'pitPlan') },
        { name: '监理通知', files: series(4, n => `监理通知单 ${n}`, 'pourOrder') }
      ],
      files: series(20, n => `监理工作联系单 ${String(n).padStart(3, '0')}`, 'pourOrder')
    }
  ],
  [
    '影像资料',
    1,
    {
      name: '',
      folders: [{ name: '隐蔽工程', files: series(18, n => `隐蔽验收影像 ${n}`, 'deck', 'rebar', 'pit') }],
      files: series(20, n => `施工影像 ${n}`, 'pour', 'facade', 'roof', 'brick', 'props', 'cubes')
    }
  ],
  [
    '视频资料',
    2,
    {
      name: '',
      folders: [{ name: '样板段', files: series(2, n => `样板段验收录像 ${n}`, 'siteWalk') }],
      files: series(6, n => `现场巡查录像 ${n}`, 'siteWalk')
    }
  ],
  ['录音资料', 3, { name: '', files: series(6, n => `例会录音 ${n}`, 'voiceNote') }],
  [
    '竣工资料',
    0,
    {
      name: '',
      folders: [
        { name: '桩基分部', files: series(4, n => `桩基检测报告 ${n}`, 'testReport') },
        { name: '地基基础分部', files: series(3, n => `地基验槽记录 ${n}`, 'testReport') }
      ],
      files: series(8, n => `分部验收资料 ${n}`, 'testReport')
    }
  ],
  ['竣工资料', 1, { name: '', files: series(5, n => `分部验收影像 ${n}`, 'hero', 'aerial') }],
  ['竣工资料', 2, { name: '', files: series(2, n => `分部验收录像 ${n}`, 'siteWalk') }],
  ['竣工资料', 3, { name: '', files: series(2, n => `验收录音 ${n}`, 'voiceNote') }]
]

const authors: Name[] = ['冯雨晴', '王建国', '郑海涛']

/** Stores a folder's content. Folders and files have separate tables. */
function storeContent(site: Site, folder: Folder, classes: string, files: string, extra: object, Parent_ID: string | null = null): void {
  // The first entry is one day old, and the others follow at the given distance: 1, 4 and 7 days
  // by default, or 1, 8 and 15 days for the weekly minutes. A folder without a value for every
  // passes undefined, which selects the default.
  const timesOf = (turn: number, time: string, every = 3) => {
    const UpdatedTime = at(turn * every + 1, time)
    return { by: pickCyclic(authors, turn), at: UpdatedTime, UpdatedTime, Recycle: false, ProjectState: 0, ...extra }
  }
  for (const [turn, below] of (folder.folders ?? []).entries()) {
    // The ID depends on extra and on the parent, so folders of the same name stay distinct in
    // other trees or under other parents. Changing a field of extra, or the order of its fields,
    // changes these IDs.
    const ID = stableId(site.project, classes, JSON.stringify(extra), Parent_ID ?? '', below.name)
    store(classes, site.project, [{ ...timesOf(turn, '16:48'), ID, Name: below.name, Parent_ID }])
    // The same extra must be passed down, or the rows below would lose their type and menu.
    storeContent(site, below, classes, files, extra, ID)
  }
  const seeds = (folder.files ?? []).map(([Name, content, ...others], turn) => {
    // The pair of content and Name gives the first attachment the document's name. The others keep
    // what the table says.
    const AnnexFile = attachmentsJson([content, Name], ...others)
    // The length covers all attachments, so the plan for the deep pit counts its three files
    // together. It is read back from the JSON text, so it agrees with what is stored.
    const Length = sumOf(parseList<FileRecord>(AnnexFile).map(file => file.Length))
    // The key of the parent is built from the table name, such as ProjectFileClass_ID. The second
    // file of each folder is the one marked by IsCollet.
    return {
      ...timesOf(turn, '11:32', folder.every),
      Name,
      AnnexFile,
      Length,
      [`${classes}_ID`]: Parent_ID,
      IsCollet: turn === 1,
      Remark: ''
    }
  })
  // The files are listed from new to old, so they are reversed and the oldest is stored first.
  store(files, site.project, seeds.toReversed())
}

export default function documents(site: Site): void {
  const { files, ...project } = projectFolder(site)
  // Other sites keep all folders but just the first file of the root, 项目全景. That is why files is
  // split off from the rest above.
  storeContent(site, { ...project, files: site.isMain ? files : files?.slice(0, 1) }, 'ProjectFileClass', 'ProjectFiles', {})
  if (!site.isMain) return
  for (const [menu, FileType, content] of typed)
    storeContent(site, content, 'ProjectOtherFileClass', 'ProjectOtherFile', { FileType, NavToken: tokenOf(menu) })
}
