/*
 * Lists the proofreading sheets of one task with their uploader, time and content.
 */
import { GetGetFormFiles } from '@/api/CostPro'
import { dateTime, person } from '@/entities/codecs'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'

/** The sheets filled in for a task, wider than the phone. */
export default defineSheet({
  title: '校审表',
  tabs: [
    defineCards({
      // `Item_ID` must be in the page's query, as the fee detail page puts it there; the project
      // alone does not identify the task.
      load: ({ project: ProjectInfo_ID, query: { Item_ID } }) => GetGetFormFiles({ ProjectInfo_ID, Item_ID }),
      card: [
        {
          subject: 'Name',
          rows: [
            ['上传人', 'CreatedUserInfo', person],
            ['上传时间', 'CreatedTime', dateTime]
          ]
        },
        { rich: 'Content' }
      ]
    })
  ]
})
