import { day } from '@/entities/codecs'
import { parseRecord } from '@/entities/json'
import { openPage } from '@/runtime/stack'
import { lines } from '@/shapes/line/lines'
import { defineSheet } from '@/shapes/sheet/sheet'

/** The fields of the stage that this page uses. The previous page passes the stage as a handover record. */
interface Task {
  ProjectInfo_ID: string
  ProjectName: string
  /** The project's organisation, which may not be the current one. */
  Organization_ID?: string
}

export default defineSheet({
  title: '任务详情',
  load: async ({ query: { item, projectType } }) => item && { ...parseRecord<Task>(item), projectType },
  blocks: [
    {
      subject: 'Name',
      rows: [
        ['所属项目', 'ProjectName'],
        ['所属部门', 'OrzDepart'],
        ['项目类型', 'projectType'],
        ['截止日期', 'PlanCompleteDate', day]
      ]
    }
  ],
  action: {
    text: '更多',
    when: ({ projectType }) => projectType === '造价咨询',
    run: ({ ProjectInfo_ID, Organization_ID, ProjectName: projectName }) =>
      openPage(lines.cost.timeline, { ProjectInfo_ID, Organization_ID, projectName })
  }
})
