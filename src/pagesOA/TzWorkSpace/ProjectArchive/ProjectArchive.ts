/*
 * Read-only sheet of an investment project's archive, fetched together with the project that
 * supplies its name.
 */
import { GetProjectArchive } from '@/api/InvestPro'
import { defineSheet } from '@/shapes/sheet/sheet'
import { archived } from '../../parts/archive'
import { attachmentsBlock } from '../../parts/blocks'
import { projectOf } from '../../parts/project'

export default defineSheet({
  title: '工程归档',
  async load(at) {
    const [project, archive] = await Promise.all([projectOf('investment', at), GetProjectArchive({ ProjectInfo_ID: at.project })])
    // Spreading null adds nothing, so a project without an archive still gets a sheet with its
    // name.
    return { ...archive, projectName: project.Name }
  },
  blocks: [archived, attachmentsBlock]
})
