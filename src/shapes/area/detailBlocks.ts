import type { Block, DisplayField } from '../blocks/blocks'
import { type AnyRow, type Area, nameOf } from './area'

const isAuditState = ([, from]: DisplayField<AnyRow>): boolean => from === 'AuditStatus'

/**
 * Returns the blocks of a detail: the area's own, with the record's name before them and its attachments at the end, where
 * none of them has these. The state of its approval stands beside the name, unless the record has another state there.
 */
export function detailBlocks(area: Area): { blocks: Block<AnyRow>[]; files: Block<AnyRow>[] } {
  const [first = {}, ...others] = area.blocks
  const facts = area.blocks.flatMap(({ rows = [], cells = [], figures = [] }) => [...rows, ...cells, ...figures])
  const isNamed = first.subject || facts.some(([, from]) => from === (area.heading ?? 'Name'))
  const hasFiles = area.blocks.some(({ files }) => files === 'AnnexFile')
  const head: Block<AnyRow> = {
    ...(!isNamed && { subject: record => nameOf(area, record) }),
    ...first,
    ...(area.approval && !first.state && { state: ['AuditStatus'], rows: first.rows?.filter(field => !isAuditState(field)) })
  }
  return {
    blocks: area.blocks.length ? [head, ...others] : [],
    files: hasFiles ? [] : [{ title: '关联附件', files: 'AnnexFile' }]
  }
}
