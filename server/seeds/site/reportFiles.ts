/*
 * Seeds 26 report files for a site from five kinds of numbered reports. The kinds take turns, and
 * after each round the number drops by one, so the files run from the latest reports to older
 * ones. The latest numbers follow from the age of the site, except for the payment reports, which
 * follow the payments of the general contractor.
 */
import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { at, pickCyclic, stableId } from '../make'
import { paymentsApplied } from './parts/contracts'

/** The reports of a month, with the number of the latest one. */
const reportsOf = (site: Site): [name: (number: number) => string, latest: number, file: FileKey][] => [
  [number => `第 ${number} 期进度款审核报告`, paymentsApplied(site), 'quantities'],
  [number => `车库基坑监测报告（第 ${number} 期）`, Math.ceil(site.begun / 70), 'pitPlan'],
  [number => `材料检测汇总报告（第 ${number} 期）`, Math.floor(site.begun / 30) - 1, 'testReport'],
  [number => `监理月报（第 ${number} 期）`, Math.floor(site.begun / 30), 'monthlyReport'],
  [number => `深化设计审查意见（第 ${number} 批）`, Math.ceil(site.begun / 52), 'pourOrder']
]

export default function reportFiles(site: Site): void {
  // For a site that began 300 days ago, the latest monitoring report is number 5, the latest
  // monthly report 10 and the latest test report 9.
  const reports = reportsOf(site)
  seedSiteRecords(site, 'ProjectReportFile', '成果文件', 26, ({ turn }) => {
    const [name, latest, file] = pickCyclic(reports, turn)
    // Turns 0 to 4 keep the latest numbers, turns 5 to 9 are one lower, and turn 25 is five lower.
    const Name = name(latest - Math.floor(turn / reports.length))
    // Built before the record because its length is read back from the JSON. This way the size of
    // the file in the record equals that of its attachment.
    const AnnexFile = attachmentsJson([file, Name])
    return {
      at: at(turn * 6, '15:12'),
      Name,
      AnnexFile,
      Length: JSON.parse(AnnexFile)[0].Length,
      ProjectType: 0,
      AuditStatus: auditStatus(turn),
      SysReportFileAnnexes:
        turn % 3 ? [] : [{ ID: stableId(site.project, 'scan', turn), AnnexFile: attachmentsJson(['testReport', `${Name}（扫描件）`]) }]
    }
  })
}
