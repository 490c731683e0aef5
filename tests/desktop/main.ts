/** A plain page around the desktop's controller, which logs in by itself. `?models=` has words from the names of models. */
import { createApp } from 'vue'
import { getModelRecords } from '@/api/ModelViewer'
import { registerParts } from '@/components/parts'
import Vant from '@/look/vantAll'
import { ApiError, request } from '@/utils/request'
import { askMenus, start } from '../../src/hybrid/desktop/library'
import Desk from './Desk.vue'

// Only rejections with an `ApiError` are kept out of the browser's error reports. Any other one
// still shows up as unhandled.
addEventListener('unhandledrejection', event => {
  if (event.reason instanceof ApiError) event.preventDefault()
})
const login = await fetch('/api/Home/Login?name=site&password=demo123', { method: 'POST' })
const { Token, OrzID }: { Token: string; OrzID: string } = await login.json()
// The project isn't known yet, so this start passes only the token. The second one adds the
// project and its menus, once `findID` has found the project.
await start({ token: Token })

/**
 * Takes the first record whose name contains the word, from a bare array or from the `List` of an
 * object. Without a match the result is an empty string, not an error.
 */
const findID = async (url: string, word: string) => {
  const answer = await request<{ List?: { ID: string; Name: string }[] } | { ID: string; Name: string }[]>({ url })
  const list = Array.isArray(answer) ? answer : (answer.List ?? [])
  return list.find(({ Name }) => Name.includes(word))?.ID ?? ''
}
const project = await findID(`/api/Orz/${OrzID}/ProjectInfo/GetQZProjectByUser`, '临溪新城文化艺术中心')
await start({ token: Token, ProjectID: project, menus: await askMenus(project) })
const words = new URLSearchParams(location.search).get('models')?.split(',') ?? ['综合楼']
/**
 * `Promise.all` keeps the order of the words, although the lookups run at the same time.
 */
const ids = await Promise.all(words.map(word => findID(`/api/Pro/${project}/ProjectModel`, word)))

const app = createApp(Desk, { project, models: await getModelRecords(project, ids) })
app.use(Vant)
registerParts(app)
app.mount('#app')
