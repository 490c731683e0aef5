/** The viewer's own pages and files: models, drawings, and the pictures of notes. None of them needs a session. */
import { type Context, Hono } from 'hono'
import { files } from '@/entities/codecs'
import { demoModels } from '../../scripts/models'
import { throwHttpError } from '../httpError'
import { table } from '../rows'
import { drawingPage } from './drawing'
import { elementPage } from './element'

export const viewerRoutes = new Hono()

/** The package of a demo model that always responds with 403. */
const restricted = 'DemoRestricted01'

let models: Record<string, Uint8Array> | undefined
viewerRoutes.get('/Quenra/ExporterTools/output/*', c => {
  const path = decodeURIComponent(c.req.path.split('/').slice(4).join('/'))
  if (path.startsWith(`${restricted}/`)) return throwHttpError('拒绝访问', 403)
  models ??= demoModels()
  const content = Object.hasOwn(models, path) ? models[path] : undefined
  if (!content) return throwHttpError('模型文件不存在', 404)
  return c.body(new Uint8Array(content), 200, { 'Content-Type': 'application/octet-stream', 'Cache-Control': 'no-cache' })
})

/** Redirects to the app's viewer. The query contains the session, and must stay exactly as it is. */
const open = (page: string) => (c: Context) => c.redirect(`/hybrid/${page}.html${new URL(c.req.url).search}`)
viewerRoutes.get('/:folder{dozuziz|DOZuziz}/view/DrawingModel/TKBIMModel.html', open('model'))
viewerRoutes.get('/appDrawingModel/DrawingModel/ConfigCenterModel.html', open('timeline'))
viewerRoutes.get('/:folder{dozuziz|DOZuziz}/view/DrawingModel/:page{CadRead.html|CadReadSimple.html}', c =>
  c.html(drawingPage(c.req.query('CadName') ?? '', c.req.query('CadFileName') ?? ''))
)
viewerRoutes.get('/:folder{dozuziz|DOZuziz}/view/QRcode/QRcodeComponent/QRCodeViewIndex.html', c =>
  c.html(elementPage(c.req.query('ProjectID'), c.req.query('ModelID'), c.req.query('ComponentID')))
)
viewerRoutes.get('/Projects/Construct/ProjectFormLook', c => c.redirect(`/dozuziz/view/ProjectForm/index.html${new URL(c.req.url).search}`))

/** Redirects to the first file of a record. */
const picture = (entity: string) => (c: Context) => {
  const [file] = files.read(table(entity).find(c.req.param('id'))?.AnnexFile)
  return c.redirect(`/api/File/${file?.FileID ?? throwHttpError('没有图片', 404)}`)
}
viewerRoutes.get('/api/pro/:project/projectmodelviewport/:id/graffitiimg', picture('ProjectModelViewport'))
viewerRoutes.get('/api/pro/:project/projectmodelcommentreply/:id/originalimg', picture('ProjectModelCommentReply'))
