/** The client's opinions on the drafts of a settlement. Some clients' drafts have numbers. */
import type { Component } from 'vue'
import { GetCostOwnersOpinion } from '@/api/CostPro'
import { day, money } from '@/entities/codecs'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { audit, only, richRemark } from './blocks'

/**
 * Builds a page of cards, loaded 20 at a time. The flag is settled when the page is defined and
 * applies to all its cards, not record by record: if true, the draft number joins the rows; if
 * false, an empty list is spread in its place and the other rows stay in order.
 */
export const opinions = ({ numbered }: { numbered: boolean }): Component =>
  defineSheet({
    tabs: [
      defineCards({
        size: 20,
        load: ({ project: ProjectInfo_ID }, page) => GetCostOwnersOpinion({ ProjectInfo_ID, ...page }),
        card: [
          {
            figures: [['征求稿金额(元)', 'AskingForAmount', money()]],
            rows: [
              ['征求日期', 'RecordDate', day],
              ...only(numbered, ['初稿号', 'ConclusionCode']),
              ['状态', 'AuditStatus', audit],
              richRemark
            ],
            files: 'AnnexFile'
          }
        ]
      })
    ]
  })
