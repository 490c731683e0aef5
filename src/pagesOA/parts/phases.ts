/** The records of a supervision project for each phase of the works. */
import type { Component } from 'vue'
import { getSupervisionProjectDuration } from '@/api/SuperPro'
import { day } from '@/entities/codecs'
import type { PageContext } from '@/shapes/pageContext'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { combineFilters, guid, where } from '@/utils/where'
import { richRemark } from './blocks'

/** The number of the phase, as in the menu entry's URL: "/SupervisorPageSummary/3". */
export const phaseOf = ({ query }: PageContext): number => Number(query.url?.split('/')[2]) || 0

export const phase = (filter?: Component, numberOf: (at: PageContext) => number = phaseOf): Component =>
  defineSheet({
    filter,
    tabs: [
      defineCards({
        load: (at, _, version) =>
          getSupervisionProjectDuration({
            ProjectInfo_ID: at.project,
            where: combineFilters(
              where`DurationCategory=${numberOf(at)}`,
              version && where`SupervisionProjectDurationVersion_ID=${guid(version)}`
            ),
            order: 'Sort'
          }),
        card: [
          {
            subject: 'Name',
            rows: [['负责人', 'UserName'], ['更新日期', 'CreatedTime', day], richRemark],
            files: 'AnnexFile'
          }
        ],
        empty: '暂无数据'
      })
    ]
  })
