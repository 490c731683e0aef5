/** Form fields that upload files. Their values are lists of file records. */
import type { Kind } from '@/forms/formList/kind'
import Avatar from './Avatar.vue'
import Files from './Files.vue'
import Media from './Media.vue'
import Signature from './Signature.vue'
import Voices from './Voices.vue'

export interface UploadKinds {
  /** Attachments of any type. With `count`, only pictures, and no more than that. */
  uploadFile: { count?: number }
  uploadImg: object
  uploadVideo: { Type?: 'image' | 'video' }
  /** Site photos and videos, with the watermark that the page has chosen. */
  IAndV: {
    Only?: boolean
    waterObj?: { waterImg?: string; num?: number; logoStatus?: boolean }
    /** Called when the user has chosen the first photo. */
    onFirstPhoto?(): void
  }
  /** Voice notes. Their minimum and maximum length is in seconds. */
  record: { minTime?: number; maxTime?: number }
  /** The value is the JSON text of the file's record. */
  AvatarCropper: object
  /** The value is the picture as a data URL. */
  signature: { config?: object }
}

const stored = [{ FileID: '1', FileName: '甲.jpg', Suffix: '.jpg' }]
const media: Kind = { component: Media, example: stored }

export const uploadKinds: Record<keyof UploadKinds, Kind> = {
  uploadFile: { component: Files, example: stored },
  uploadImg: media,
  uploadVideo: media,
  IAndV: media,
  record: { component: Voices, example: stored },
  AvatarCropper: { component: Avatar },
  signature: { component: Signature, example: 'data:image/png;base64,' }
}
