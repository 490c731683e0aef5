/** Where a finished cost-consulting project lies. */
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
  /** The documents received last stand in until the archive has a list of its own. */
  'GET GetArchiveInfo': ({ scope }) => {
    const [ArchiveInfo = null] = archives.all(scope)
    const FinalCostListings = parseList<Version>(receipts.all(scope)[0]?.CostProjectListingVersions).at(-1)?.CostListings ?? null
    return { ArchiveInfo, FinalCostListings, AnnexFile: ArchiveInfo?.AnnexFile ?? '[]' }
  }
})
