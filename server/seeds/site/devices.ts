/*
 * Stores two camera sources and then the devices that belong to them, each with one or two
 * channels. The sources stay in a constant so that a device can take the ID of its source from
 * there. Serial number, type and online state are computed once for a device and copied to its
 * channels, so that both agree.
 */
import { type Site, seedSiteRecords } from '../fill'
import { at, pickCyclic, stableId } from '../make'
import { store } from '../store'

const places = ['东门出入口', '1 号塔机', '钢筋加工场', '材料堆场', '东区车库', '2号楼升降机', '大剧院屋盖', '生活区广场', '北门洗车台']

/** Cameras: some were entered by hand, others come from a camera cloud. */
export default function cameras(site: Site): void {
  const sources = [
    { Name: '现场监控', SourceType: 2 },
    { Name: '塔机可视化', SourceType: 0 }
  ].map((source, turn) => ({
    by: '吴振宇' as const,
    at: at(150 - turn, '10:00'),
    ID: stableId(site.project, 'device source', turn),
    AppKey: '',
    AppSecret: '',
    AccessToken: '',
    ...source
  }))
  store('ProjectDeviceSource', site.project, sources)
  seedSiteRecords(site, 'ProjectDeviceList', '视频监控', 28, ({ turn }) => {
    const place = pickCyclic(places, turn)
    // Turns 4, 10, 16 and 22 are offline.
    const IsOnline = turn % 6 !== 4
    // The step of 31 keeps the serial numbers distinct: turn 1 gives YF73951.
    const device = {
      DeviceSerial: `YF${String(73920 + turn * 31)}`,
      DeviceType: turn % 3 ? '球机' : '枪机',
      DeviceVersion: 'V5.6.2',
      DeviceCode: `C-${String(turn + 1).padStart(2, '0')}`,
      IsDefault: turn === 0
    }
    // Odd turns have two channels, even ones have one. From turn 9 the places repeat, so a number
    // is added to the name: turn 9 is 东门出入口 2.
    return {
      ...device,
      ProjectDeviceSource_ID: sources[turn < 24 ? 0 : 1]?.ID,
      DeviceName: turn < places.length ? place : `${place} ${Math.floor(turn / places.length) + 1}`,
      Status: IsOnline ? '在线' : '不在线',
      IsOnline,
      ProjectDeviceCameras: [1, 2].slice(0, 1 + (turn % 2)).map(ChannelNo => ({
        ID: stableId(site.project, 'camera', turn, ChannelNo),
        ...device,
        ChannelName: `${place}${ChannelNo > 1 ? '（副）' : ''}`,
        ChannelNo,
        // Phones can only play the file of the first camera.
        PlayAddress: turn ? `rtmp://video.yanfan.example/live/${turn}-${ChannelNo}` : `/api/file/${stableId('file', 'siteWalk')}`,
        Status: Number(IsOnline),
        IsOnline
      }))
    }
  })
}
