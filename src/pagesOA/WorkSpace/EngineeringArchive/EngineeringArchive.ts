/*
 * Lists the archives of a bid project, using the shared `archived` card with attachments added.
 */
import { GetBidProjectArchive } from '@/api/BidPro'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { archived } from '../../parts/archive'
import { projectOf } from '../../parts/project'

export default defineSheet({
  title: '工程归档',
  tabs: [
    defineCards({
      async load(at) {
        const [project, archives] = await Promise.all([projectOf('bid', at), GetBidProjectArchive({ ProjectInfo_ID: at.project })])
        // An archive does not take its project's name from its own record, so the name is copied
        // into each one as `projectName` for the card.
        return archives.map(archive => ({ ...archive, projectName: project.Name }))
      },
      card: [{ ...archived, files: 'AnnexFile' }]
    })
  ]
})
