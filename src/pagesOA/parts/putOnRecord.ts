/** Whether the authority has registered the project, with the client's labels. */
import type { Component } from 'vue'
import { GetInstance } from '@/api/CostPro'
import { either } from '@/entities/states'
import { defineSheet } from '@/shapes/sheet/sheet'

export const putOnRecord = (no: string, yes: string): Component =>
  defineSheet({
    load: async ({ project: ProjectInfo_ID }) => (await GetInstance({ ProjectInfo_ID })) || {},
    blocks: [
      { rows: [['是否备案：', 'IsArchive', either(no, yes, ['s0', 's3'])]] },
      { title: '附件上传', files: 'AnnexFile', always: true },
      { title: '备注说明', rich: 'Remark', always: true }
    ]
  })
