import type { Block, DisplayField } from '../blocks/blocks'
import { type AnyRow, type Area, headingsOf, nameOf } from './area'

const isAuditState = ([, from]: DisplayField<AnyRow>): boolean => from === 'AuditStatus'

/** Shows the approval state beside the record's name, if the area has approvals and no other state is shown there. */
export function withAuditState({ approval }: Area, [first = {}, ...others]: readonly Block<AnyRow>[]): Block<AnyRow>[] {
  if (!approval || first.state) return [first, ...others]
  return [{ ...first, state: ['AuditStatus'], rows: first.rows?.filter(field => !isAuditState(field)) }, ...others]
}

/** Returns the area's own blocks, with the record's name before them and its attachments after them, where none of them has these. */
export function detailBlocks(area: Area): { blocks: Block<AnyRow>[]; files: Block<AnyRow>[] } {
  const [first = {}, ...others] = area.blocks
  const facts = area.blocks.flatMap(({ rows = [], cells = [], figures = [] }) => [...rows, ...cells, ...figures])
  const isNamed = first.subject || facts.some(([, from]) => from === headingsOf(area)[0])
  const hasFiles = area.blocks.some(({ files }) => files === 'AnnexFile')
  const head = isNamed ? first : { subject: (record: AnyRow) => nameOf(area, record), ...first }
  return {
    blocks: area.blocks.length ? withAuditState(area, [head, ...others]) : [],
    files: hasFiles ? [] : [{ title: '关联附件', files: 'AnnexFile' }]
  }
}
