/*
 * Describes patrol records of a construction site, from the list card to the approval. A new
 * record starts with the project's name and four standard questions. The form edits these in
 * `TourContent`, and the detail page passes the same field to `VisitAnswers`, so the shape of a
 * question must suit both.
 */
import { crud } from '@/api/crud'
import { addVisitsg, deleteVisitsg, getVisitsgList, setVisitsg } from '@/api/ProjectVisitsg'
import { projectName } from '@/common/project'
import { type Visit, visit, visitSummary } from '@/entities/visit'
import { photoField } from '@/forms/watermark/photos'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, line, moment, paragraph, pickUnits } from '@/shapes/area/fields'
import { states } from '@/shapes/area/states'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import VisitAnswers from './parts/VisitAnswers.vue'

/**
 * Gives each text an empty `type`, the state of a question before it is answered. The array is
 * built once, when the module loads, and both `initial` and `fill` hand it out.
 */
const questions = [
  '1.施工单位是否按工程设计文件、工程建设标准和批准的施工组织设计、（专项）施工方案施工。',
  '2.使用的工程材料、构配件和设备是否合格。',
  '3.施工现场管理人员，特别是施工质量管理人员是否到位。',
  '4.特种作业人员是否持证上岗。'
].map(Content => ({ Content, type: '' }))

/** Entered to the minute; only the day is shown. */
const day = ({ TourTime }: Visit) => TourTime.slice(0, 10)

export const visits = defineRecordArea(visit, {
  name: '巡视',
  api: crud(getVisitsgList, addVisitsg, setVisitsg, deleteVisitsg),
  sharedList: defineSharedList('zj_project', 'SET_VISITSGLIST', 'visitsgList'),
  pages: { folder: '/pages/WorkSpace/ProjectVisitsg', form: 'AddVisitsg' },
  list: { card: [{ subject: ({ Name }) => Name || '--', gist: ['TourEngineeringSite', 'ConstructionUnit'], who: addedBy }] },
  // The suggested name can be changed in the form. The list card shows -- if it ends up empty.
  initial: ({ project }) => ({ Name: projectName(project), TourContent: questions }),
  // A record without questions gets the standard ones when its form opens. One that has some
  // returns an empty object, so its answers aren't replaced.
  fill: ({ TourContent }) => (TourContent.length ? {} : { TourContent: questions }),
  // A function, because `photoField` needs the project of the page. `TourTime` has to be text that
  // starts with the date, since `day` keeps its first ten characters: 2024-05-06 08:30 is shown as
  // 2024-05-06.
  form: ({ at }) => [
    { code: 'Name', label: '工程名称', placeholder: '请输入' },
    line('TourEngineeringSite', '巡视的工程部位'),
    pickUnits('ConstructionUnit', '施工单位'),
    moment('TourTime', '巡视时间'),
    { code: 'TourContent', label: '巡视内容', el: 'yesNo', required: false },
    paragraph('SceneSituation', '巡视的现场情况'),
    attachments,
    photoField(at.project)
  ],
  detailTitle: '详情',
  blocks: [
    {
      rows: [
        ['巡视的工程部位', 'TourEngineeringSite'],
        ['施工单位', 'ConstructionUnit'],
        ['巡视时间', day],
        longField('巡视内容', 'TourContent', VisitAnswers),
        longField('巡视的现场情况', 'SceneSituation'),
        ...states
      ]
    }
  ],
  approval: {
    table: 'ProjectVisits',
    // Most patrols keep the suggested name, which is the project's.
    title: ({ TourEngineeringSite }) => TourEngineeringSite,
    rows: visitSummary
  },
  archive: true
})
