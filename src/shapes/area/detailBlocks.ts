import type { Block } from '../blocks/blocks'
import { type AnyRow, type Area, nameOf } from './area'

/** The blocks of a detail: the area's own, with the record's name before them and its attachments at the end, where none of them has these. */
export function detailBlocks(area: Area): { blocks: Block<AnyRow>[]; files: Block<AnyRow>[] } {
  const [first = {}, ...others] = area.blocks
  const facts = area.blocks.flatMap(({ rows = [], cells = [], figures = [] }) => [...rows, ...cells, ...figures])
  const isNamed = first.subject || facts.some(([, from]) => from === (area.heading ?? 'Name'))
  const hasFiles = area.blocks.some(({ files }) => files === 'AnnexFile')
  return {
    blocks: area.blocks.length ? [isNamed ? first : { subject: record => nameOf(area, record), ...first }, ...others] : [],
    files: hasFiles ? [] : [{ title: '关联附件', files: 'AnnexFile' }]
  }
}
