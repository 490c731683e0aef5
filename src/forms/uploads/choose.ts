/** Asks whether to take or choose a picture or video, and does it. */
import { choose, showMessage } from '@/runtime/dialogs'
import { choosePictures, chooseVideo, recordVideo, takePhoto, videoLength } from '@/runtime/media'

export type MediaType = 'image' | 'video' | 'all'

/** In seconds. */
const longestVideo = 60

export async function chooseMedia(mediaType: MediaType, pictures: { count: number; quality?: number }): Promise<File[]> {
  const kind = mediaType === 'all' ? await choose([{ name: '图片' }, { name: '视频' }], '选择上传类型') : mediaType === 'video' ? 1 : 0
  const source = kind !== undefined && (await choose([{ name: '拍摄' }, { name: '从手机相册选择' }]))
  if (typeof source !== 'number') return []
  if (kind === 0) return source === 0 ? takePhoto(pictures) : choosePictures(pictures)

  const videos = await (source === 0 ? recordVideo() : chooseVideo())
  const lengths = await Promise.all(videos.map(videoLength))
  // A video that was recorded for a minute lasts a little longer.
  if (lengths.every((length = 0) => length < longestVideo + 1)) return videos
  showMessage({ text: `视频最长${longestVideo}秒` })
  return []
}
