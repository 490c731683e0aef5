import { type Choice, choose, showMessage } from '@/runtime/dialogs'
import { chooseFiles, chooseFromAlbum, recordVideo, takePhoto, videoLength } from '@/runtime/media'

export type MediaType = 'image' | 'video' | 'all'

interface Source extends Choice {
  take(): Promise<File[]>
}

/** In seconds. */
const longestVideo = 60

/**
 * Lets the user take or select pictures and videos, and returns them. Omits videos that are too long, and shows a message about them.
 * With `files`, the user can also select up to as many files of any type.
 */
export async function chooseMedia(
  type: MediaType,
  { files, ...pictures }: { count: number; quality?: number; files?: number }
): Promise<File[]> {
  const sources: Source[] = [
    ...(type === 'video' ? [] : [{ name: '拍照', icon: 'camera', take: () => takePhoto(pictures) } as const]),
    ...(type === 'image' ? [] : [{ name: '拍视频', icon: 'video-camera', take: recordVideo } as const]),
    { name: '从相册选择', icon: 'images', take: () => chooseFromAlbum(type, pictures) },
    ...(files ? [{ name: '文件', icon: 'paperclip', take: () => chooseFiles(files) } as const] : [])
  ]
  const source = sources[(await choose(sources)) ?? -1]
  if (!source) return []
  const chosen = await source.take()
  if (type === 'image') return chosen

  const lengths = await Promise.all(chosen.map(file => (file.type.startsWith('video/') ? videoLength(file) : 0)))
  // A video that was recorded for a minute lasts a little longer.
  const fitting = chosen.filter((_, i) => (lengths[i] ?? 0) < longestVideo + 1)
  if (fitting.length < chosen.length) showMessage({ text: `视频最长${longestVideo}秒，超出的没有添加` })
  return fitting
}
