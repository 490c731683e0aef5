import { computed } from 'vue'
import { setFileUrl } from '@/common/files'
import { files } from '@/entities/codecs'
import { useUser } from '@/store/user'

/**
 * Returns the URL of the user's own picture by file ID. The URL by user ID doesn't change with the picture, so the cache would show the old
 * one.
 */
export function useOwnPicture() {
  const user = useUser()
  return computed(() => files.read(user.LoginUserInfo.Avatar).map(({ FileID }) => setFileUrl(FileID))[0])
}
