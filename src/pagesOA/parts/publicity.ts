/** The publications of a tender. Answers, additions and results have the same record type. */
import type { Component } from 'vue'
import { GetBidProjectPublicity } from '@/api/BidPro'
import { day, flag } from '@/entities/codecs'
import { type DisplayField, longField, type UntypedRecord } from '@/shapes/blocks/blocks'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { where } from '@/utils/where'
import { richRemark } from './blocks'

const publicity = (title: string, type: number, facts: DisplayField<UntypedRecord>[]): Component =>
  defineSheet({
    title,
    fresh: true,
    tabs: [
      defineCards({
        size: 20,
        load: ({ project: ProjectInfo_ID }, page) =>
          GetBidProjectPublicity({ ProjectInfo_ID, ...page, where: where`Type=${type} And Content.Contains(${''})` }),
        card: [{ subject: 'Name', rows: [...facts, richRemark], files: 'AnnexFile' }]
      })
    ]
  })

export const answers = (title: string): Component => publicity(title, 0, [['是否答疑', 'IsShow', flag], longField('答疑内容', 'Content')])

export const additions = (title: string): Component => publicity(title, 1, [['是否补充', 'IsShow', flag], longField('补充内容', 'Content')])

export const announcements = (title: string): Component =>
  publicity(title, 2, [
    ['开始时间', 'StartTime', day],
    ['结束时间', 'EndTime', day],
    ['是否公示', 'IsShow', flag],
    longField('公示内容', 'Content'),
    longField('公示地址', 'Url')
  ])
