/*
 * Defines the list and the form for the key points of a process cost project. Four requests serve
 * to load, add, change and delete them. The form asks for the content, a remark and files, which
 * are also what a card shows, together with the creator and the time.
 */
import { crud } from '@/api/crud'
import {
  AddCostEditingProjectNews,
  deleteCostEditingProjectNews,
  GetCostEditingProjectNews,
  putCostEditingProjectNews
} from '@/api/ReviewPro'
import { day } from '@/entities/codecs'
import { keyPoint } from '@/entities/keyPoint'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, line } from '@/shapes/area/fields'
import { hideIfEmpty } from '@/shapes/blocks/blocks'

export const keyPoints = defineRecordArea(keyPoint, {
  name: '',
  heading: 'Content',
  api: crud(GetCostEditingProjectNews, AddCostEditingProjectNews, putCostEditingProjectNews, deleteCostEditingProjectNews),
  pages: { folder: '/pagesOA/ProcessCostWorkSpace/ProjectKeyPoint', form: 'AddProjectKeyPoint' },
  list: {
    title: '项目要点',
    // The card shows all fields, so there is no detail page.
    opens: false,
    card: [
      {
        subject: 'Content',
        rows: [['创建人', 'CreatedUserInfo'], ['创建时间', 'CreatedTime', day], hideIfEmpty('备注', 'Remark')],
        files: 'AnnexFile'
      }
    ],
    // Editing and removing are offered on the card itself, as no other page here could hold these
    // actions.
    buttons: ({ edit, remove }) => [edit, remove]
  },
  form: () => [{ code: 'Content', label: '项目要点', placeholder: '请输入' }, line('Remark', '备注'), attachments],
  button: '确定',
  edited: '修改成功',
  blocks: []
})
