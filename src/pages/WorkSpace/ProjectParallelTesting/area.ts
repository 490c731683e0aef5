/*
 * Describes parallel tests as a record area with a form, a list of cards, a detail and an
 * approval. The form and the detail name the same fields by their codes, so a field that is added
 * or renamed has to change in both. The card shows a shorter selection: the name, the checked
 * area, the conclusions and the attachments.
 */
import { h } from 'vue'
import { crud } from '@/api/crud'
import { addParallelTesting, deleteParallelTesting, editParallelTesting, getParallelTestingList } from '@/api/siteSupervision'
import SimpleBody from '@/components/cards/simple-body.vue'
import { parallelTesting, parallelTestingSummary } from '@/entities/parallelTesting'
import { photoField } from '@/forms/watermark/photos'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, date, line, paragraph, pickPeople } from '@/shapes/area/fields'
import { states } from '@/shapes/area/states'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

/**
 * Used as the label in the form and in the detail, so that both read alike.
 */
const meets = '是否符合设计和验收规范要求'

export const parallelTestings = defineRecordArea(parallelTesting, {
  name: '平行检验',
  api: crud(getParallelTestingList, addParallelTesting, editParallelTesting, deleteParallelTesting),
  sharedList: defineSharedList('zj_project', 'SET_PARALLELTESTINGLIST', 'parallelTestingList'),
  pages: { folder: '/pages/WorkSpace/ProjectParallelTesting', form: 'AddParallelTesting' },
  list: {
    card: [
      {
        // The name can be empty, and the dashes keep the card from having no heading.
        subject: ({ Name }) => Name || '--',
        gist: ['CheckArea'],
        who: addedBy,
        // The body component takes its text as `Description`, so the conclusions are passed under
        // that key, together with the attachments.
        part: ({ record: { CheckConclusions, AnnexFile } }) => h(SimpleBody, { bodyObj: { Description: CheckConclusions, AnnexFile } })
      }
    ]
  },
  // The first argument of each helper is the key in the record. These keys, `Ohter` included, must
  // match those in the blocks below, or the detail would not show what was entered.
  form: ({ at }) => [
    line('Name', '工程名称'),
    line('CheckArea', '检查部位'),
    date('CheckTime', '日期'),
    pickPeople('Inspector', '检查人员'),
    paragraph('CheckBasis', '检查依据'),
    paragraph('CheckRecord', '检查记录'),
    paragraph('CheckConclusions', '检查结论'),
    paragraph('WhetherItMeets', meets),
    paragraph('Ohter', '其它'),
    attachments,
    photoField(at.project)
  ],
  blocks: [
    {
      rows: [
        ['检查部位', 'CheckArea'],
        ['检查人员', 'Inspector'],
        ['检查时间', 'CheckTime'],
        longField('检查依据', 'CheckBasis'),
        longField('检查结论', 'CheckConclusions'),
        longField('检查记录', 'CheckRecord'),
        ...states,
        longField(meets, 'WhetherItMeets'),
        longField('其它', 'Ohter')
      ]
    }
  ],
  approval: {
    table: 'ProjectParallelTestings',
    rows: parallelTestingSummary
  },
  archive: true
})
