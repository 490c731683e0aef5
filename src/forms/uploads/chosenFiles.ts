import { nextTick } from 'vue'
import { beforeCheck } from '@/forms/formList/context'
import { useKept } from '@/forms/formList/drafts'
import { showMessage } from '@/runtime/dialogs'
import { phonePath, readPhoneFile } from '@/runtime/media'
import { isOutside, pathsFromOutside } from '@/runtime/outside'

interface Unsent {
  /** The path is missing for a file that the phone doesn't store. */
  files: { path?: string; name?: string }[]
  /** The user was choosing further files. */
  isChoosing: boolean
}

/**
 * Returns a function that lets the user choose files and passes them to `receive`. If the phone ends the app before the files are uploaded,
 * `receive` gets them again at the next start. The user is told if some can't be restored. `unsent` returns the files that aren't uploaded
 * yet. `name` distinguishes fields outside a form.
 */
export function useChosenFiles(receive: (files: File[]) => void, unsent: () => readonly File[], name = 'files') {
  let isChoosing = false
  const isAway = () => isChoosing && isOutside()
  const findUnsent = useKept((): Unsent | undefined => {
    const files = unsent().map(file => ({ path: phonePath(file), name: file.name }))
    return isAway() || files.length ? { files, isChoosing: isAway() } : undefined
  })
  // An open camera counts as a change, so that the form has a draft to which its photo returns.
  beforeCheck(() => undefined, isAway)

  async function restore({ files, isChoosing }: Unsent): Promise<void> {
    const wanted: Unsent['files'] = isChoosing ? [...files, ...pathsFromOutside().map(path => ({ path }))] : files
    const read = await Promise.all(wanted.map(({ path, name }) => path && readPhoneFile(path, name).catch(() => undefined)))
    const found = read.filter(file => file instanceof File)
    if (found.length) receive(found)
    // After the form's own message
    await nextTick()
    if (found.length < wanted.length) showMessage({ text: '未上传完的文件请重新添加', duration: 3000 })
  }
  const left = findUnsent(name)
  if (left) void restore(left)

  return async (choose: () => Promise<File[]>): Promise<void> => {
    isChoosing = true
    const files = await choose().finally(() => {
      isChoosing = false
    })
    receive(files)
  }
}
