/*
 * Describes the records of team education once, and derives their list, form and detail pages from
 * that description. The page files beside it each export one of the three. What the user enters
 * passes through `complete` on its way to the requests in `api`.
 */
import { crud } from '@/api/crud'
import { addTeamEducation, deleteTeamEducation, getTeamEducationList, setTeamEducation } from '@/api/TeamEducation'
import { formatRelativeTime } from '@/common/dates'
import { teamEducation } from '@/entities/teamEducation'
import { defineRecordArea } from '@/shapes/area/area'
import { date, paragraph } from '@/shapes/area/fields'
import { remark } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

/**
 * `folder` and `form` together must give the path of an existing page file, without its extension.
 * A renamed page file therefore needs the same change here.
 */
export const teamEducations = defineRecordArea(teamEducation, {
  name: '班前教育',
  heading: 'Title',
  api: crud(getTeamEducationList, addTeamEducation, setTeamEducation, deleteTeamEducation),
  sharedList: defineSharedList('zj_project', 'SET_TEAMEDUCATIONLIST', 'TeamEducationList'),
  pages: { folder: '/pages/WorkSpace/TeamEducation', form: 'AddTeamEducation' },
  list: { card: [{ subject: 'Title', gist: ['Team', ({ CreatedTime }) => formatRelativeTime(CreatedTime)] }] },
  form: () => [
    { code: 'Title', label: '安全教育标题' },
    { code: 'Team', label: '受教育班组' },
    { code: 'Number', label: '受教育人数', type: 'digit', required: false },
    date('TrainDate', '安全教育时间'),
    paragraph('Remark', '备注'),
    { code: 'AnnexFile', label: '照片', el: 'uploadImg', required: false }
  ],
  // The number of people is optional in the form, so a missing one becomes 0. A number that was
  // entered, including 0, stays as it is.
  complete: values => ({ ...values, Number: values.Number ?? 0 }),
  blocks: [{ rows: [['受教育班组', 'Team'], ['受教育人数', 'Number'], ['安全教育时间', 'TrainDate'], remark('Remark')] }]
})
