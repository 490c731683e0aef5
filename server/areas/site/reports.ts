/** Reports, forms and finished documents. */
import { dateTime, files } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { projectForm, projectFormSummary } from '@/entities/projectForm'
import { readSummary } from '@/entities/summary'
import { area, duringApproval, plainAreas, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { findPerson } from '../../people'
import { newID, type Row, table } from '../../rows'

interface Form extends Row {
  /**
   * Forms only need to send the ID; beforeSave stores the user's name next to it.
   */
  Recipients?: { UserID: string }[]
  IsRead?: boolean
  HasRelationComponent?: boolean
}
const forms = table<Form>('ProjectForm')

/** A scanned copy of a report. */
interface Scan extends Row {
  AnnexFile: string
}
interface ReportFile extends Row {
  SysReportFileAnnexes?: Scan[]
}
const reportFiles = table<ReportFile>('ProjectReportFile')

export default [
  area(forms, {
    approval: { as: ['ProjectForms'], summary: readSummary(projectForm, projectFormSummary) },
    // Names are looked up from the IDs, so names sent by the form have no effect. Both flags keep
    // their stored values and start as false, which leaves the IsRead action below as the way to
    // mark a form as read.
    beforeSave: ({ Recipients }, _, old) => ({
      Recipients: parseList<{ UserID: string }>(Recipients).map(({ UserID }) => ({ UserID, UserName: findPerson(UserID).UserName })),
      IsRead: old?.IsRead ?? false,
      HasRelationComponent: old?.HasRelationComponent ?? false
    }),
    actions: {
      /** A single form uses another field name for its recipients than lists. */
      'GET {ID}'({ record, shown }) {
        // The rename happens after shown has prepared the record, and all other fields pass
        // through unchanged.
        const { Recipients: Recipient, ...form } = shown(record)
        return { ...form, Recipient }
      },
      'PUT {ID}/IsRead': duringApproval(({ record, shown }) => shown(forms.update(record.ID, { IsRead: true })))
    }
  }),
  area(reportFiles, {
    approval: { as: ['ProjectReportFiles'], summary: ({ Name, CreatedTime }) => ({ 文件名称: Name, 创建时间: dateTime.read(CreatedTime) }) }
  }),
  service('ProjectReportFileAnnex', {
    'POST {report}/AddAnnex'({ report, body, target }) {
      // A report without scans has no list yet, hence the default.
      const { ID, SysReportFileAnnexes: scans = [] } = target(reportFiles, report)
      const scan: Scan = { ID: newID(), AnnexFile: String(body.AnnexFile ?? '') }
      // Checked before the update, so a request without a file leaves the report as it was.
      if (!files.read(scan.AnnexFile).length) throwHttpError('请选择文件')
      // Stores a new list with the scan at its end, because the update replaces the whole field.
      // The answer contains only the new scan.
      reportFiles.update(ID, { SysReportFileAnnexes: [...scans, scan] })
      return scan
    }
  }),
  ...plainAreas('ProjectMonthly'),
  ...plainAreas('FormTemplate', { readOnly: true })
]
