/*
 * Lists the notices of a project, filtered by kind. A notice can be opened or deleted by swiping.
 */
import { deleteProjectNotification, getProjectNotification } from '@/api/OrzContractIndex'
import { projectQuery } from '@/shapes/pageContext'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { where } from '@/utils/where'
import NoticeCard from '../../parts/NoticeCard.vue'
import { openNotice } from '../../parts/notices'

/**
 * These texts are both the labels and the values compared with `InformationType`, so rewording one
 * changes the query. The first must stay the entry for all notices.
 */
const kinds = ['全部通知', '项目通知', '企业通知']
const ofKind = (kind: string) =>
  kind === kinds[0] ? where`1=1 and Title.Contains(${''})` : where`InformationType=${kind} and Title.Contains(${''})`

export default defineSheet({
  tabs: [
    defineCards({
      size: 20,
      choices: kinds,
      // `kind` is the entry chosen from `choices`.
      load: ({ project: ProjectInfo_ID }, page, kind) => getProjectNotification({ ProjectInfo_ID, ...page, where: ofKind(kind) }),
      card: [{ part: NoticeCard }],
      // The project's query goes along with the notice.
      opens: (notice, at) => openNotice(notice, projectQuery(at)),
      swipe: {
        text: '删除',
        danger: true,
        name: ({ Title }) => Title,
        // The deletion names the project as well as the notice.
        run: ({ ID }, { project: ProjectInfo_ID }) => deleteProjectNotification({ ProjectInfo_ID, ID })
      }
    })
  ]
})
