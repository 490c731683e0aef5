/** Images, videos and cameras of the site, which are pinned where they were taken. */
import { getMediaFiles } from '@/api/ModelDesk'
import { getProjectDeviceList } from '@/api/Video'
import { type Attachment, toAttachment } from '@/components/files/attachments'
import type { FileRecord } from '@/entities/file'
import { parseList, parseRecord } from '@/entities/json'
import { pageAddress } from '@/runtime/address'
import { showMessage } from '@/runtime/dialogs'
import { livePlayer } from '@/settings'
import { baseUrl } from '@/store/keys'
import { elementsOf } from '../../panels/pinned'
import { pinColour } from '../../scene/pins'
import type { Scene } from '../../scene/scene'
import type { Client } from '../client'

/** Plays the project's first camera. */
async function getVideo(ProjectInfo_ID: string, client: Client): Promise<void> {
  const [device] = await getProjectDeviceList({}, { ProjectInfo_ID })
  if (!device || !livePlayer) return showMessage({ text: livePlayer ? '暂无监控设备' : '未设置播放服务，请联系管理员' })
  const accessToken = String(parseRecord(device.ProjectDeviceSource)?.AccessToken ?? '')
  const query = { autoplay: '0', audio: '1', accessToken, channelNo: '1', deviceSerial: String(device.DeviceSerial) }
  await client.openFrame({ title: '监控', height: '540px', url: pageAddress(livePlayer, query) })
}

/** The functions that open a file, by the number of its type. */
const openers: Record<number, (file: Attachment, client: Client, project: string) => unknown> = {
  1: ({ url }, client) => client.openPicture(url),
  2: ({ url }, client) => client.openVideo(url),
  // Recordings have the same number as cameras.
  3: ({ kind, url }, client, project) => (kind === 'sound' ? client.openVideo(url) : getVideo(project, client)),
  4: ({ url }, client) =>
    client.openFrame({
      title: '全景图',
      height: '540px',
      url: pageAddress(`${baseUrl.value}/DOZuziz/view/panorama/index.html`, { url })
    })
}

/** Adds a pin for each file, and keeps the existing pins. Does nothing if the pins aren't wanted any more when the files are loaded. */
export async function pinMedia({ project, pins, models }: Scene, client: Client, isWanted: () => boolean): Promise<void> {
  const files = await getMediaFiles({ ProjectID: project })
  if (!isWanted()) return
  for (const record of files) {
    const [element] = elementsOf(record)
    const [file] = parseList<FileRecord>(record.AnnexFile)
    const open = openers[Number(record.FileType)]
    if (!element?.currentPos || !file || !open || !models.slotOf(element.ModelID)) continue
    pins.add({
      position: element.currentPos,
      caption: String(record.Name),
      colour: pinColour(Number(record.FileType)),
      tap: () => void open(toAttachment(file), client, project)
    })
  }
}
