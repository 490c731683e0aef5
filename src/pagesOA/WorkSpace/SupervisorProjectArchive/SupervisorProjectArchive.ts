/*
 * Shows the archive record of a supervision project, with the archivist's name looked up in the
 * organisation's member list, because the record refers to that person by ID.
 */
import { GetMember, GetSupervisionProjectArchive } from '@/api/SuperPro'
import { lines } from '@/entities/codecs'
import type { PageContext } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, orNone, richRemark } from '../../parts/blocks'

async function load({ project: ProjectInfo_ID, organisation: OrzID }: PageContext) {
  // A failed member list costs only the name, while a failed archive request rejects the whole
  // load.
  const [archive, members] = await Promise.all([GetSupervisionProjectArchive({ ProjectInfo_ID }), orNone(GetMember({ OrzID }))])
  // A missing archive is returned as it is. An archivist who isn't among the members gives
  // undefined.
  return archive && { ...archive, archivist: members.findLast(({ UserID }) => UserID === archive.Archive_ID)?.UserName }
}

export default defineSheet({
  title: '项目归档',
  load,
  blocks: [
    {
      rows: [
        ['项目编号', 'ArchiveCode'],
        ['归档位置', 'ArchivePosition'],
        ['归档分类', 'ArchiveType'],
        ['归档人员', 'archivist'],
        ['归档形式', 'ArchiveCategory', lines],
        richRemark
      ]
    },
    attachmentsBlock
  ]
})
