/** Plays a camera, and lists its other URLs. */
import { $tip } from '@/common/tip'
import { byHand, type Camera, type Device, type DeviceSource } from '@/entities/camera'
import { parseRecord } from '@/entities/json'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { copyText } from '@/runtime/device'
import { openPage } from '@/runtime/stack'
import { openOutside, webAddress } from '@/runtime/webview'
import { livePlayer } from '@/settings'
import { baseUrl } from '@/store/keys'

/** The URL at which a browser plays a typed address. One that begins with "/" is a path on the server. */
function playableURL(address: string): URL | undefined {
  // An address that contains "web" loses its last four characters. In others, the first "V2"
  // becomes "ALL", so "/V2/a" turns into "/ALL/a".
  const url = address.includes('web') ? address.slice(0, -4) : address.replace('V2', 'ALL')
  // Only a path gets the server's URL as its base; any other address must be complete by itself.
  return webAddress(url, url.startsWith('/') ? baseUrl.value : undefined)
}

/**
 * Addresses typed by hand open outside the app. Cameras of other sources play in a page of the
 * app, which needs the live player from the settings.
 */
export function play(device: Device, camera: Camera, { SourceType }: DeviceSource): unknown {
  if (SourceType === byHand) {
    const url = playableURL(camera.PlayAddress)
    return url ? openOutside(url) : $tip.toast('手机无法播放该地址，请复制链接到电脑端查看')
  }
  if (!livePlayer) return $tip.toast('未设置播放服务，请联系管理员')
  // The source is read from the device's own record here, because the access token is taken from
  // there. Without a source or token, the page gets an empty token.
  const source = parseRecord((device as { ProjectDeviceSource?: unknown }).ProjectDeviceSource)
  openPage('/pages/Webview/CustomKanBan', {
    Name: '视频播放',
    Url: `${livePlayer}?autoplay=1`,
    audio: 1,
    accessToken: String(source?.AccessToken ?? ''),
    channelNo: camera.ChannelNo,
    deviceSerial: device.DeviceSerial
  })
}

/** A page of the server, made for computers. */
export function showLink(project: string, camera: Camera, { ID: sourceID, SourceType }: DeviceSource): void {
  // URLSearchParams escapes the IDs, so special characters in them can't break the link. It takes
  // text, hence the conversion of the type.
  const pairs = new URLSearchParams({ projectID: project, monitorID: camera.ID, sourceID, type: String(SourceType) })
  const link = `${baseUrl.value}/DOZuziz/js/component/OrzNewFirstPage/kbPreview/preview/monitorPreview.html?${pairs}`
  void openFormDialog({
    title: '播放路径',
    confirmText: '复制链接',
    fields: [{ code: 'link', el: 'textArea', placeholder: '请输入', required: false }],
    values: { link },
    // The dialog's confirm button copies instead of saving. It takes the text from the field, so
    // changes the user made there are copied too.
    save: async ({ link: text }) => copyText(String(text))
  })
}
