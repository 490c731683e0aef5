/*
 * Seeds the sampling records of one site from a fixed table of samples. seedSiteRecords calls the
 * callback with a turn, an age in days and the helpers place and pick; the callback picks one
 * sample and builds a row around it. The turn decides what varies apart from the sample: the code,
 * the witness, whether the sample has been sent, and the audit status. Fields about sending are
 * spread in only for sent samples, so the other rows lack those keys altogether.
 */
import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords, type Where } from '../fill'
import { dateDaysAgo } from '../make'
import { peopleJson, units } from '../people'

interface Sample {
  name: string
  /**
   * Spread into place() as its arguments, so it must stay a tuple that matches them. The first
   * part may be empty, and the second may be left out.
   */
  where: Where
  amount: string
  from: string
  /**
   * Stored whole as the sampling record. The inspection record repeats the first one or two lines,
   * so their order decides which ones appear there.
   */
  record: string[]
  photos: FileKey[]
}

const samples: Sample[] = [
  {
    name: 'C35 混凝土标养试块',
    where: ['顶板', '浇筑'],
    amount: '2 组 6 块',
    from: '浇筑地点，罐车卸料至三分之一处',
    record: ['试块尺寸 150 mm，插捣 25 次', '实测坍落度 180 mm，粘聚性良好', '成型后覆盖薄膜，24 小时拆模编号'],
    photos: ['cubes', 'pour']
  },
  {
    name: 'HRB400E Φ25 钢筋原材',
    where: ['梁柱', '钢筋'],
    amount: '5 根，每根 500 mm',
    from: '钢筋加工场 2 号堆位',
    record: ['代表批量 58.6 t，炉批号与质量证明书一致', '任选两捆各截取试件，端头磨平', '重量偏差试件单独封存'],
    photos: ['bars', 'testReport']
  },
  {
    name: '直螺纹套筒接头',
    where: ['柱 Φ25', '钢筋'],
    amount: '3 根',
    from: '作业面随机截取',
    record: ['同一批 500 个接头随机截取 3 个', '截取后原位置补焊搭接，经验收'],
    photos: ['rebar']
  },
  {
    name: '改性沥青防水卷材',
    where: ['', '屋面防水'],
    amount: '1.5 m²',
    from: '材料库房，距端部 1 m 处裁取',
    record: ['外观无孔洞、裂口，厚度 4.1 mm', '样品平卷立放，避免粘连'],
    photos: ['roof']
  },
  {
    name: '加气混凝土砌块',
    where: ['内隔墙', '砌体'],
    amount: '9 块',
    from: '现场堆场随机抽取',
    record: ['规格 600×200×240，缺棱掉角不超标', '抗压强度与干密度各一组'],
    photos: ['brick']
  },
  {
    name: '室外回填土环刀样',
    where: ['', '回填'],
    amount: '6 组',
    from: '每层压实厚度的三分之二深度处',
    record: ['每 100 m² 取一组', '当场称重并密封，2 小时内送检'],
    photos: ['pit']
  },
  {
    name: 'M10 砌筑砂浆试块',
    where: ['', '砌体'],
    amount: '1 组 3 块',
    from: '搅拌机出料口',
    record: ['70.7 mm 带底试模，一次装满插捣 25 次', '保水率检测值 89 %'],
    photos: ['cubes']
  },
  {
    name: '铝合金窗六性试件',
    where: ['3号楼北立面'],
    amount: '3 樘',
    from: '幕墙单位加工厂',
    record: ['型材壁厚 2.0 mm，五金与样板一致', '包装封签由见证人签字'],
    photos: ['facade']
  },
  {
    name: 'BV 2.5 mm² 电线',
    where: ['照明', '机电'],
    amount: '2 卷，每卷 50 m',
    from: '机电仓库',
    record: ['绝缘厚度、导体电阻各一组', '整卷抽取，封条完好'],
    photos: []
  }
]

/**
 * Codes count down as the turn rises: turn 0 gives QY-234, turn 1 gives QY-233.
 */
export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectSampleTestimony', '取样见证', 27, ({ turn, daysAgo, place, pick }) => {
    // Picked once and reused, so that name, place, amount and photos of a row describe the same
    // material.
    const sample = pick(samples)
    // Only odd turns of the main site get 赵文博. The same value is used again for the sending, so
    // one person witnesses both steps.
    const witness = peopleJson(...(site.isMain && turn % 2 ? (['赵文博'] as const) : (['王建国'] as const)))
    // Turns 0, 3, 6 and so on stay unsent. A sent sample leaves one day after sampling, and
    // Math.max keeps that date out of the future when daysAgo is 0.
    const isSent = turn % 3 !== 0
    return {
      Code: `QY-${String(234 - turn)}`,
      Name: site.name,
      SampleName: sample.name,
      EngineeringSite: place(...sample.where),
      SampleNumber: sample.amount,
      SamplingLocation: sample.from,
      Sampler: peopleJson('胡晓明'),
      SampleWitness: witness,
      SamplingDate: dateDaysAgo(daysAgo),
      ConstructionUnit: units(site.project, '临溪建工集团有限公司'),
      SupervisingUnit: units(site.project, '岩帆工程咨询有限公司'),
      SamplingRecord: JSON.stringify(sample.record),
      ...(isSent && {
        SendSamplePerson: peopleJson('胡晓明'),
        SendSampleWitness: witness,
        SendSampleDate: dateDaysAgo(Math.max(daysAgo - 1, 0)),
        InspectionRecord: JSON.stringify(sample.record.slice(0, 1 + (turn % 2)))
      }),
      AnnexFile: attachmentsJson(...sample.photos),
      AuditStatus: auditStatus(turn + 3)
    }
  })
