/*
 * Read-only sheet of the archived tender documents, which adds the project's name to the archive
 * record.
 */
import { GetTenderProjectArchive } from '@/api/TenderPro'
import { defineSheet } from '@/shapes/sheet/sheet'
import { archived } from '../../parts/archive'
import { attachmentsBlock } from '../../parts/blocks'
import { projectOf } from '../../parts/project'

export default defineSheet({
  title: '电子标书归档',
  async load(at) {
    // Both requests run at once, and the sheet fails to load if either fails.
    const [project, archive] = await Promise.all([projectOf('tender', at), GetTenderProjectArchive({ ProjectInfo_ID: at.project })])
    // Without an archive, its empty value is returned unchanged.
    return archive && { ...archive, projectName: project.Name }
  },
  blocks: [archived, attachmentsBlock]
})
