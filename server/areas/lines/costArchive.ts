/** The archive of finished cost-consulting projects. */
import { parseList } from '@/entities/json'
import { service } from '../../area'
import { type AnyRow, type Row, table } from '../../rows'

interface Version {
  CostListings: AnyRow[]
}
interface Receipt extends Row {
  CostProjectListingVersions?: Version[]
}

const archives = table('CostProjectArchive')
const receipts = table<Receipt>('CostProjectInfo')

export default service('CostProjectArchive', {
  /** Until the archive has its own list, it shows the documents that were received last. */
  'GET GetArchiveInfo': ({ scope }) => {
    const [ArchiveInfo = null] = archives.all(scope)
    const FinalCostListings = parseList<Version>(receipts.all(scope)[0]?.CostProjectListingVersions).at(-1)?.CostListings ?? null
    return { ArchiveInfo, FinalCostListings, AnnexFile: ArchiveInfo?.AnnexFile ?? '[]' }
  }
})
