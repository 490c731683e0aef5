import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { pickCyclic, stableId } from '../make'

const reports: [name: string, file: FileKey][] = [
  ['第 9 期进度款审核报告', 'quantities'],
  ['基坑监测总结报告', 'pitPlan'],
  ['桩基检测成果报告', 'testReport'],
  ['监理月报', 'monthlyReport'],
  ['钢结构深化设计审查意见', 'pourOrder']
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectReportFile', '成果文件', 26, ({ turn }) => {
    const [name, file] = pickCyclic(reports, turn)
    const AnnexFile = attachmentsJson(file)
    return {
      Name: `${name}（${26 - turn}）`,
      AnnexFile,
      Length: JSON.parse(AnnexFile)[0].Length,
      ProjectType: 0,
      AuditStatus: auditStatus(turn),
      SysReportFileAnnexes: turn % 3 ? [] : [{ ID: stableId(site.project, 'scan', turn), AnnexFile: attachmentsJson('testReport') }]
    }
  })
