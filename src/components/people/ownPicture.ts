import { computed } from 'vue'
import { setFileUrl } from '@/common/files'
import { files } from '@/entities/codecs'
import { useUser } from '@/store/user'

/** The address of the user's own picture: the one by the user's ID stays the same and goes on showing the old picture after a change. */
export function useOwnPicture() {
  const user = useUser()
  return computed(() => files.read(user.LoginUserInfo.Avatar).map(({ FileID }) => setFileUrl(FileID))[0])
}
