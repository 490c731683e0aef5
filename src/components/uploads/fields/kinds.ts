/** Fields that send files. Their values are lists of file records. */
import type { Kind } from '@/components/formList/kind'

export interface UploadKinds {
  /** Attachments of any kind. With `count` pictures only, at most so many. */
  uploadFile: { count?: number }
  uploadImg: object
  uploadVideo: { Type?: 'image' | 'video' }
  /** Site photos and videos, with the watermark that the page has chosen. */
  IAndV: { Only?: boolean; waterObj?: { waterImg?: string; num?: number; logoStatus?: boolean } }
  /** Voice notes; lengths in seconds. */
  record: { minTime?: number; maxTime?: number }
  AvatarCropper: object
  signature: { config?: object }
}

export const uploadKinds: Partial<Record<keyof UploadKinds, Kind>> = {}
