/** Links records of other pages to elements of the demo model. The files of this folder run in alphabetical order, so these records exist. */
import { contracts, contractTypes, isOfType } from '../../contracts'
import { type Row, table } from '../../rows'
import { attachmentsJson } from '../files'
import type { Site } from '../fill'
import { at } from '../make'
import { userByName } from '../people'
import { store } from '../store'
import { towerModel } from './drawings'
import { centreOf, front, pin, viewFrom } from './parts/pins'

/** Records about the whole front: their type, and a word in their name. */
const ofTheFront = [
  ['ProjectCadDrawing', '节点大样'],
  ['ProjectFiles', '建施-01'],
  ['ProjectMember', userByName('葛春来').ID],
  ['ProjectOther', '幕墙'],
  ['ProjectOtherFile', '现场巡查录像 1']
]
function storeFrontRecords(site: Site): void {
  let turn = 0
  /** A pin is placed at the first element, and its view shows the last one. */
  const linked = () => {
    const start = (turn++ * 31) % front.length
    const turned = [...front.slice(start), ...front.slice(0, start)]
    const place = { ViewPos: viewFrom(60_000), currentPos: centreOf(turned[0] as (typeof front)[number]).join() }
    const isEnd = (n: number) => n === 0 || n === turned.length - 1
    return JSON.stringify(turned.map(({ id }, n) => ({ ...towerModel(site), ID: String(id), ...(isEnd(n) && place) })))
  }
  for (const [entity = '', word = ''] of ofTheFront) {
    const rows = table(entity)
    for (const { ID, ...row } of rows.all(site.project)) {
      if (JSON.stringify(row).includes(word)) rows.update(ID, { RelationComponent: linked() })
    }
  }
}

/** Changes contain the new elements, and those that they have replaced. */
function storeChangedElements(site: Site): void {
  const changes = contracts.all(site.project).filter(isOfType(contractTypes.change))
  for (const [turn, { ID }] of changes.slice(0, 4).entries()) {
    const [AfterModel, BeforeModel] = [turn * 7, turn * 7 + 1].map(place => pin(site, place).RelationComponent)
    contracts.update(ID, { AfterModel, BeforeModel } as object)
  }
}

/** Photos and videos have a pin at the place where they were taken. */
function storePinnedMedia(site: Site): void {
  const media = table<Row & { FileType?: number; RelationComponent?: string }>('ProjectOtherFile')
  for (const kind of [1, 2]) {
    const some = media.all(site.project).filter(({ FileType }) => FileType === kind)
    for (const [turn, { ID }] of some.slice(-2).entries()) media.update(ID, pin(site, 20 + kind * 2 + turn))
  }
  // They are visible only on the model.
  store('ProjectOtherFile', site.project, [
    { by: '郑海涛', at: at(8, '10:20'), Name: '塔机监控', FileType: 3, AnnexFile: attachmentsJson('aerial'), ...pin(site, 26) },
    { by: '郑海涛', at: at(8, '10:30'), Name: '现场全景', FileType: 4, AnnexFile: attachmentsJson('hero'), ...pin(site, 27) }
  ])
}

export default [storeChangedElements, storePinnedMedia, storeFrontRecords]
