import { opened } from '../calendar'
import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { at, pickCyclic, stableId } from '../make'

/** The reports of a month, with the number of the latest one on the main site. */
const reports: [name: (number: number) => string, latest: number, file: FileKey][] = [
  [number => `第 ${number} 期进度款审核报告`, 9, 'quantities'],
  [number => `车库基坑监测报告（第 ${number} 期）`, 6, 'pitPlan'],
  [number => `材料检测汇总报告（第 ${number} 期）`, 12, 'testReport'],
  [number => `监理月报（第 ${number} 期）`, 13, 'monthlyReport'],
  [number => `深化设计审查意见（第 ${number} 批）`, 8, 'pourOrder']
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectReportFile', '成果文件', 26, ({ turn }) => {
    const [name, latest, file] = pickCyclic(reports, turn)
    const Name = name(Math.round((latest * site.begun) / opened) - Math.floor(turn / reports.length))
    const AnnexFile = attachmentsJson([file, Name])
    return {
      at: at(turn * 6, '15:12'),
      Name,
      AnnexFile,
      Length: JSON.parse(AnnexFile)[0].Length,
      ProjectType: 0,
      AuditStatus: auditStatus(turn),
      SysReportFileAnnexes: turn % 3 ? [] : [{ ID: stableId(site.project, 'scan', turn), AnnexFile: attachmentsJson('testReport') }]
    }
  })
