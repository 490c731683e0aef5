/*
 * Describes the certified workers of a site: their personal data, dates on the job, contract and
 * photos. The list uses its own card component, while the detail page combines labelled rows with
 * `WorkerPhotos`. The photo fields of the form come from the `photos` list, so a new kind of photo
 * is added there and not here.
 */
import { crud } from '@/api/crud'
import { addProjectWorker, delProjectWorker, editProjectWorker, getProjectWorker } from '@/api/QRmobile'
import { worker } from '@/entities/worker'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, date, line, paragraph } from '@/shapes/area/fields'
import { remark } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { useUser } from '@/store/user'
import { photos } from './parts/photos'
import WorkerCard from './parts/WorkerCard.vue'
import WorkerPhotos from './parts/WorkerPhotos.vue'

/**
 * Wraps each text for the select field, so choices('有', '无') gives [{ text: '有' }, { text: '无' }].
 * An option has no separate code, just its text.
 */
const choices = (...texts: string[]) => texts.map(text => ({ text }))

/**
 * The list asks for the records of the current user's ID. `useUser` is called inside `query`,
 * hence when the list needs it and not when this module loads.
 */
export const workers = defineRecordArea(worker, {
  // Its pages are called 添加, 编辑 and 详情, and no more.
  name: '',
  api: crud(getProjectWorker, addProjectWorker, editProjectWorker, delProjectWorker),
  sharedList: defineSharedList('QRmobile', 'SET_PROJECTWORKERLIST', 'projectWorkerList'),
  pages: { folder: '/pages/WorkSpace/ProjectWorker', form: 'AddProjectWorker' },
  list: { title: '持证上岗', card: [{ part: WorkerCard }], size: 15, query: () => ({ ID: useUser().UserID }) },
  // Spreading `line` first keeps its defaults and adds a `rexType` for the ID card and phone
  // numbers. The five photos become upload fields in the order of `photos`; `as const` keeps `el`
  // a literal type, which `map` would otherwise widen to string.
  form: () => [
    { code: 'Name', label: '姓名' },
    line('WorkNumber', '工号'),
    { ...line('IDCardNumber', '身份证号码'), rexType: 'idCard' },
    { ...line('PhoneNumber', '联系方式'), rexType: 'phone' },
    line('Team', '班组'),
    line('Jobs', '工种'),
    date('OnTheJobDate', '进场时间'),
    date('LeavingDate', '退场时间'),
    { code: 'WorkStatus', label: '工作状态', el: 'selectPop', typeList: choices('未登记', '登记进场', '已退场'), required: false },
    line('SafetyEducation', '安全教育情况'),
    line('SubcontractedUnits', '所属分包单位'),
    { code: 'HasContract', label: '劳务合同', el: 'selectPop', typeList: choices('有', '无'), required: false },
    ...photos.map(photo => ({ ...photo, el: 'uploadImg' as const, required: false })),
    attachments,
    paragraph('Remark', '备注')
  ],
  blocks: [
    {
      subject: 'Name',
      rows: [
        ['工号', 'WorkNumber'],
        ['身份证号', 'IDCardNumber'],
        ['联系方式', 'PhoneNumber'],
        ['班组', 'Team'],
        ['工种', 'Jobs'],
        ['进场时间', 'OnTheJobDate'],
        ['退场时间', 'LeavingDate'],
        ['工作状态', 'WorkStatus'],
        ['安全教育情况', 'SafetyEducation'],
        ['所属分包单位', 'SubcontractedUnits'],
        ['劳务合同', 'HasContract'],
        remark('Remark')
      ]
    }
  ],
  more: WorkerPhotos
})
