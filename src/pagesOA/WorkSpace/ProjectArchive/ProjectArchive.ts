/*
 * Shows how and where a cost project was archived, with its list of papers and attachments. `load`
 * combines the archive information with the organisation's members, because `names` needs the
 * members to turn stored IDs into readable names. The result is one record, in which the papers
 * carry their keepers as text.
 */
import { GetGetArchiveInfo } from '@/api/CostPro'
import { getOrzMember } from '@/api/commons'
import type { AnyRecord } from '@/api/endpoint'
import { day, lines } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import type { OrzMember } from '@/entities/user'
import { longField } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'
import { orNone } from '../../parts/blocks'
import { papers } from '../../parts/receipt'

/** The names of the people who archived a document. They are stored as names, or as the IDs of members. */
function names(raw: unknown, members: OrzMember[]): string {
  // The raw value is parsed as a list whose entries are either member IDs or objects with a name.
  const keepers = parseList<string | { UserName: string }>(raw)
  // An ID without a matching member gives an empty array, which `flatMap` drops. With A's ID, an
  // unknown ID and an object named B, the result is "A,B".
  return keepers
    .flatMap(keeper => (typeof keeper === 'string' ? (members.find(({ UserID }) => UserID === keeper)?.UserName ?? []) : keeper.UserName))
    .join(',')
}

async function load({ project: ProjectInfo_ID, organisation }: PageContext) {
  // `orNone` guards the member list, which is only needed for names; the archive request itself
  // may fail the load.
  const [info, members] = await Promise.all([GetGetArchiveInfo({ ProjectInfo_ID }), orNone(getOrzMember({ id: organisation }))])
  const { ArchiveInfo, FinalCostListings, AnnexFile } = info ?? {}
  // Before there is an archive record, the final cost listings take the place of its papers, so
  // the list below reads one field in both cases.
  const archive: Partial<AnyRecord> = ArchiveInfo ?? { CostProjectArchiveListings: FinalCostListings }
  const listing = parseList<{ UserName?: string }>(archive.CostProjectArchiveListings)
  // Order matters: the fields after the spread replace those of the archive. `AnnexFile` thus
  // comes from the outer answer, even when it is undefined there.
  return {
    ...archive,
    ArchiveAdministrator: archive.ArchiveAdministrator || '无',
    AnnexFile,
    listing: listing.map(paper => ({ ...paper, UserNameStr: names(paper.UserName, members) }))
  }
}

export default defineSheet({
  load,
  blocks: [
    {
      rows: [
        ['项目编号', 'ArchiveCode'],
        ['档案位置', 'FileLocation'],
        ['档案分类', 'ArchiveType'],
        ['归档人员', 'ArchiveName'],
        ['归档管理员', 'ArchiveAdministrator'],
        ['归档形式', 'ArchiveCategory', lines],
        ['批量存档人', 'SourceBusiness'],
        ['批量日期', 'ArchiveDate', day]
      ]
    },
    papers(longField('存档人', 'UserNameStr')),
    { title: '附件', files: 'AnnexFile' }
  ]
})
