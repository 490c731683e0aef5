/** The parts of a cost-consulting project: a task for each profession, with its people and their shares. */
import type { Component } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { treeClassList } from '@/common/trees'
import { day } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { type Block, type DisplayField, longField, type UntypedRecord } from '@/shapes/blocks/blocks'
import { type PageContext, projectQuery } from '@/shapes/pageContext'
import { loadRecord, openRecord } from '@/shapes/sheet/record'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { audit, dueReminder, only, richRemark } from './blocks'

interface Tasks {
  title: string
  load(place: { ProjectInfo_ID: string }): Promise<AnyRecord[]>
  /** The page of one profession. */
  detail: string
  /** The page with the sheets filled in for a profession. */
  sheets?: string
  /** The results of a profession's task. */
  total: DisplayField<UntypedRecord>
  amounts?: DisplayField<UntypedRecord>[]
  /** Further rows of every task. */
  facts: DisplayField<UntypedRecord>[]
}

const planned: DisplayField<UntypedRecord>[] = [
  ['计划开始时间', 'PlanStartDate', day],
  ['计划完成时间', 'PlanCompleteDate', day],
  dueReminder
]

export function tasks({ title, load, detail, sheets, total, amounts, facts }: Tasks): Record<'list' | 'detail', Component> {
  const trees = async ({ project: ProjectInfo_ID }: PageContext) => treeClassList(await load({ ProjectInfo_ID }))
  const titleOf = ({ Professional }: AnyRecord) => ({ Title: Professional as string | null })

  const sheetsLink: DisplayField<UntypedRecord> = [
    '校审表',
    () => '查看',
    undefined,
    { go: (task, at) => openPage(sheets ?? '', { ...projectQuery(at), ...titleOf(task), Item_ID: task.ID }) }
  ]
  const people: Block<UntypedRecord> = {
    when: ({ children }) => children.length,
    table: 'children',
    columns: [['编制人', 'UserName'], longField('栋号', 'Name'), longField('分工', 'WorkName'), ['状态', 'AuditStatus', audit]]
  }

  return {
    list: defineSheet({
      title,
      tabs: [
        defineCards({
          load: trees,
          card: [{ subject: 'Professional', rows: [['负责人', 'UserName'], ...only(Boolean(sheets), sheetsLink)] }, people],
          opens: openRecord('QuantityWorkTaskList', detail, titleOf),
          empty: '暂无数据'
        })
      ]
    }),
    detail: defineSheet({
      title: ({ query }) => `${query.Title ?? ''}详情`,
      load: loadRecord('QuantityWorkTaskList', trees),
      blocks: [
        { subject: 'Professional', state: ['AuditStatus', audit], figures: [total], cells: amounts },
        { rows: [['负责人', 'UserName'], ...planned, ...facts, richRemark], files: 'AnnexFile' },
        {
          when: ({ children }) => children?.length,
          each: 'children',
          blocks: [
            {
              who: ['UserName', () => '编制人'],
              cells: [['栋号', 'Name'], ['分工', 'WorkName'], ['状态', 'AuditStatus', audit], ...facts, ...(amounts ?? []), ...planned],
              files: 'AnnexFile'
            }
          ]
        }
      ]
    })
  }
}
