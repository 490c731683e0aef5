/** Fields that send files. Their values are lists of file records. */
import { type Kind, later } from '@/forms/formList/kind'

export interface UploadKinds {
  /** Attachments of any kind. With `count` pictures only, at most so many. */
  uploadFile: { count?: number }
  uploadImg: object
  uploadVideo: { Type?: 'image' | 'video' }
  /** Site photos and videos, with the watermark that the page has chosen. */
  IAndV: { Only?: boolean; waterObj?: { waterImg?: string; num?: number; logoStatus?: boolean } }
  /** Voice notes; lengths in seconds. */
  record: { minTime?: number; maxTime?: number }
  /** The value is the file's record as text. */
  AvatarCropper: object
  /** The value is the picture itself, as text. */
  signature: { config?: object }
}

const gives = [{ FileID: '1', FileName: '甲.jpg', Suffix: '.jpg' }]
const media: Kind = { component: later(() => import('./Media.vue')), gives }

export const uploadKinds: Record<keyof UploadKinds, Kind> = {
  uploadFile: { component: later(() => import('./Files.vue')), gives },
  uploadImg: media,
  uploadVideo: media,
  IAndV: media,
  record: { component: later(() => import('./Voices.vue')), gives },
  AvatarCropper: { component: later(() => import('./Avatar.vue')) },
  signature: { component: later(() => import('./Signature.vue')), gives: 'data:image/png;base64,' }
}
