/** Uploads, and everything that pages request by a plain URL: files, avatars, menu icons and static documents. */
import { serveStatic } from '@hono/node-server/serve-static'
import { type Context, Hono } from 'hono'
import { files } from '@/entities/codecs'
import { filesFolder } from './dataFile'
import { createScaledCopy, createStampedCopy, fileOf, type StoredFile, storeFile } from './files'
import { bodyOf, queryOf, requireUser } from './http'
import { throwHttpError } from './httpError'
import { uploadOnce } from './idempotency'
import { readUpload } from './multipart'
import { users } from './people'
import { ifModified, staticFiles } from './staticFiles'

/** Types that the browser may display. Others are downloaded: scripts in an uploaded page would run with the user's session. */
const shownTypes = /^((image|video|audio)\/(?!svg)[\w.+-]+|application\/pdf|text\/plain)$/
/** A second safeguard for displayed files: no scripts, and no access to the app's data. */
const sandbox = "sandbox; default-src 'none'; style-src 'unsafe-inline'; img-src 'self'; media-src 'self'"

/** The sizes in which clients show pictures. A copy is stored for each, so a request for another size gets the next larger one. */
const sizes = [60, 120, [180, 140], [240, 180], 300, 330, [500, 375], [720, 405], [720, 540], [800, 600], [1000, 563], [1000, 750]]
  .map(size => [size].flat())
  .map(([width = 0, height = width]) => ({ width, height }))

/** Returns the size of the copy for a request, without a side that the request leaves out. Returns `undefined` for the original. */
function copySize(asked: Record<'width' | 'height', string | undefined>): { width?: number; height?: number } | undefined {
  const [width, height] = [Number(asked.width) || 0, Number(asked.height) || 0]
  const size = sizes.find(size => width <= size.width && height <= size.height)
  if (!size || (width <= 0 && height <= 0)) return undefined
  return { ...(width > 0 && { width: size.width }), ...(height > 0 && { height: size.height }) }
}

/** Normalises a Range header, since the library supports neither suffix ranges nor ranges beyond the end of the file. */
function part(asked: string | undefined, length: number): string {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(asked ?? '') ?? []
  if (!from && !to) return ''
  const start = from ? Number(from) : Math.max(0, length - Number(to))
  const end = from && to ? Math.min(Number(to), length - 1) : length - 1
  return start <= end ? `bytes=${start}-${end}` : throwHttpError('文件没有这一部分', 416)
}

async function send(c: Context, id: string, cache: string): Promise<Response> {
  const { FileID, ContentType, fileName, Length } = fileOf(id)
  const query = queryOf(c)
  const isScalable = ContentType.startsWith('image/') && query('isArt') !== 'true'
  const size = isScalable ? copySize({ width: query('width'), height: query('height') }) : undefined
  // Some phones take photos in a format that can't be scaled here: send the original.
  const name = size ? await createScaledCopy(FileID, size, query('needCut') === 'true').catch(() => FileID) : FileID
  c.req.raw.headers.set('Range', name === FileID ? part(c.req.header('Range'), Length) : '')
  const answer = await serveStatic({ root: filesFolder, rewriteRequestPath: () => name })(c, async () => {})
  if (!answer) return throwHttpError('文件不存在', 404)
  const isShown = shownTypes.test(ContentType)
  const originalType = isShown ? ContentType : 'application/octet-stream'
  answer.headers.set('Content-Type', name === FileID ? originalType : 'image/webp')
  // The app may show the file under another name than that of its upload.
  const shownName = encodeURIComponent(query('filename') ?? fileName)
  answer.headers.set('Content-Disposition', `${isShown ? 'inline' : 'attachment'}; filename*=UTF-8''${shownName}`)
  // Browsers don't display a PDF in a sandbox, and don't run scripts in it either.
  if (ContentType !== 'application/pdf') answer.headers.set('Content-Security-Policy', sandbox)
  answer.headers.set('X-Content-Type-Options', 'nosniff')
  answer.headers.set('Cache-Control', cache)
  answer.headers.set('ETag', `"${name}"`)
  return ifModified(c, answer)
}

/** The photos and their watermark. With `num` 1 it is placed below the photo instead of over it. */
interface Stamping {
  Original?: StoredFile[]
  Watermarking?: StoredFile[]
  num?: number
  /** A retry with the same photo gets the same copy, so that a record doesn't show it twice. */
  ClientKey?: string
}

export const fileRoutes = new Hono()

fileRoutes.post('/api/file', async c => {
  const user = requireUser(c)
  const query = queryOf(c)
  const { name, type, content } = (await readUpload(c.req.raw)) ?? throwHttpError('没有收到文件')
  const fileName = query('filename') ?? name
  return c.json(await uploadOnce(user, query('ClientKey'), content, () => storeFile(user, fileName, type, content)))
})

fileRoutes.post('/api/file/imagewatermark', async c => {
  const user = requireUser(c)
  const { Original = [], Watermarking = [], num, ClientKey } = (await bodyOf(c)) as Stamping
  const stamp = Watermarking[0] ?? throwHttpError('请选择水印模板')
  const place = num === 1 ? 'below' : 'over'
  const createCopy = ({ FileID }: StoredFile) =>
    uploadOnce(user, ClientKey && [ClientKey, FileID, stamp.FileID, place].join(), [], () =>
      createStampedCopy(user, FileID, stamp.FileID, place)
    )
  return c.json(await Promise.all(Original.map(createCopy)))
})

fileRoutes.get('/api/file/:id', c => send(c, c.req.param('id'), 'public, max-age=31536000, immutable'))

// Without a picture the app shows the initial of the name.
fileRoutes.get('/api/user/:id/getavatar', c => {
  const [picture] = files.read(users.find(c.req.param('id'))?.Avatar)
  if (picture) return send(c, picture.FileID, 'no-cache')
  // Cached, so that the app doesn't request every missing picture at each start. Browsers would log a 404 as an error.
  return c.body(null, 204, { 'Cache-Control': 'private, max-age=3600' })
})

fileRoutes.get('/fonts/*', staticFiles({ root: './public/static' }))
// Clients use both /DOZuziz/ and /dozuziz/.
fileRoutes.get(
  '/:folder{config|dozuziz|DOZuziz|Config|qrmobile|QRmobile}/*',
  serveStatic({ root: './server/static', rewriteRequestPath: path => path.replace(/^\/[^/]+/, folder => folder.toLowerCase()) })
)
