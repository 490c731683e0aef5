/*
 * Stores the records of goods, machines and people that left the site, each with its reason and
 * the three parties involved. Two parties are the same for all sites, while the third is the
 * site's own client. The date of the exit is the record's own time, as seedSiteRecords passes it.
 */
import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { pickCyclic } from '../make'
import { units } from '../people'

type Kind = '材料' | '机械' | '构配件' | '人员'

/** Goods that left the site, with the reason. */
const exits: [name: string, kind: Kind, specification: string, amount: string, work: string, photos: FileKey[]][] = [
  ['HRB400E 钢筋', '材料', 'Φ16，炉批号 A-0317', '12.4 t', '屈服强度复试不合格，双倍复检仍不合格，整批退场。', ['bars']],
  ['挖掘机', '机械', '斗容 1.2 m³', '2 台', '该段土方开挖完成，设备退场，办理进出场登记。', ['pit']],
  ['预制楼梯段', '构配件', 'YT-3，C30', '4 块', '运输中开裂，裂缝贯通，退回构件厂重新生产。', ['defect']],
  ['土方班组', '人员', '挖掘机司机和普工', '14 人', '该段土方开挖结束，工资结清后退场，门禁已注销。', []],
  ['改性沥青卷材', '材料', '4 mm 厚', '36 卷', '低温柔度不合格，封存后由供应商运离。', ['roof']],
  ['混凝土汽车泵', '机械', '臂长 56 m', '1 台', '支腿液压锁失效，停用并退场维修。', ['pour']],
  ['铝合金窗', '构配件', 'LC1518', '22 樘', '型材壁厚 1.8 mm，小于设计 2.0 mm，全部退回。', ['facade']],
  ['加气混凝土砌块', '材料', '600×200×240，A5.0', '38 m³', '受潮强度不足，清点后退场。', ['brick']],
  ['盘扣式脚手架', '构配件', '立杆 2 m', '860 根', '下层支撑拆除完毕，分类打包退租。', ['props']]
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectExitWitness', '退场见证', exits.length, ({ turn, at }) => {
    // The order of these names must follow the tuple. Specification, amount and reason are all
    // strings, so the compiler would not notice if two were swapped.
    const [MaterialName, ExitWitnessClass, Specifications, amount, WorkWithContent, photos] = pickCyclic(exits, turn)
    // Number holds text, since the units differ, as in 12.4 t and 14 人. A team that leaves has no
    // photos, so attachmentsJson is then called without arguments. Adding 5 gives turn 0 the audit
    // status that belongs to turn 5.
    return {
      Name: site.name,
      ConstructionUnit: units(site.project, '临溪建工集团有限公司'),
      SupervisingUnit: units(site.project, '岩帆工程咨询有限公司'),
      Construction: units(site.project, site.client),
      MaterialName,
      ExitWitnessClass,
      Specifications,
      Number: amount,
      ProcessingDate: at,
      WorkWithContent,
      AnnexFile: attachmentsJson(...photos),
      AuditStatus: auditStatus(turn + 5)
    }
  })
