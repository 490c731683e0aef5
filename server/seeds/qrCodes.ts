/** The short codes of QR codes on site, and their pages. */
import { shortUrls } from '../areas/core/system'
import { stableId } from './make'

const host = 'https://yanfan.example'

/**
 * The keys become the text IDs of the short links. They are stored under the scope '' and not
 * under the project, and are the same whichever project is passed.
 */
export function storeQrCodes(project: string): void {
  const codes = {
    100001: `${host}/ORCodeApp/?ProjectID=${project}&ID=${stableId(project, 'meeting', 0)}`,
    100002: `${host}/clarificaiton/${project}/${stableId(project, 'clarification', 0)}`,
    100003: `${host}/ProjectAssessment/${project}/0`,
    100004: `${host}/ProjectWorker/${project}`
  }
  for (const [ID, LongUrl] of Object.entries(codes)) shortUrls.insert('', { ID, LongUrl })
}
