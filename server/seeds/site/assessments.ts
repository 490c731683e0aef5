/*
 * Creates safety assessments: shared templates for each role, a version for each assessed month,
 * and the scored sheets of the people in it. Versions and sheets are linked by `versionID` and
 * dated by `dayOf`, both from the number of the month. The main site has four months, the others
 * one.
 */
import { type Site, seedSiteRecords } from '../fill'
import { at, list, month, pickCyclic, stableId } from '../make'
import { companyID } from '../people'
import { store } from '../store'

/**
 * The weights add up to 100.
 */
const items: [name: string, scoring: string, weight: number][] = [
  ['安全责任制', '<p>未签订责任书扣 5 分；责任人不清楚职责扣 2 分。</p>', 15],
  ['安全教育与交底', '<p>未做三级教育每人扣 1 分；交底无签字扣 3 分。</p>', 20],
  ['隐患排查治理', '<p>重大隐患未整改不得分；一般隐患超期每项扣 2 分。</p>', 25],
  ['危大工程管理', '<p>方案未论证不得分；未按方案实施扣 10 分。</p>', 25],
  ['文明施工与台账', '<p>台账缺项每处扣 1 分；现场脏乱扣 3 分。</p>', 15]
]
/**
 * `lost` holds the points deducted for each of `items`, in the same order, and none may exceed the
 * weight. The first person loses 6 points and so keeps 94.
 */
const people: [examinee: string, template: string, lost: number[]][] = [
  ['周立群', '项目经理安全责任考核', [0, 2, 3, 0, 1]],
  ['马超群', '生产经理安全责任考核', [2, 4, 5, 3, 2]],
  ['田家兴', '安全员安全责任考核', [0, 0, 2, 0, 0]],
  ['胡晓明', '质量员安全责任考核', [1, 3, 4, 5, 2]],
  ['江海波', '施工员安全责任考核', [5, 6, 9, 8, 5]],
  ['彭刚', '分包负责人安全责任考核', [3, 2, 6, 0, 4]],
  ['贺小龙', '班组长安全责任考核', [4, 8, 7, 5, 3]]
]

/** Templates for each role. Some aren't used in any month yet, so that the user can try them. */
export const assessmentTemplates = (): void =>
  store(
    'ProjectSaveAssessTemplate',
    companyID,
    [...people.map(([, template]) => template), '技术负责人安全责任考核', '机械管理员安全责任考核'].map((Name, Sort) => ({
      by: '石明远',
      at: at(300, '09:00'),
      Name,
      Sort,
      AssessType: 0,
      ProjectSaveAssessDetails: items.map(([item, Scoring, TotalScore]) => ({ Name: item, Scoring, TotalScore }))
    }))
  )

/**
 * Called for the version and for its sheets, so both sides derive the same ID.
 */
const versionID = (project: string, turn: number): string => stableId(project, 'assessment month', turn)

/** The assessments of the last months, each near the end of its month. */
const dayOf = (turn: number): string => `${month(turn + 1)}-25`

export default function assessments(site: Site): void {
  store(
    'ProjectSaveAssessVersion',
    site.project,
    list(site.isMain ? 4 : 1, turn => ({
      by: '王建国',
      at: `${dayOf(turn)}T08:20:00`,
      ID: versionID(site.project, turn),
      Name: `${month(turn + 1).replace('-', ' 年 ')} 月`,
      AssessDate: dayOf(turn),
      AssessType: 0
    }))
  )
  // The factor 4 matches the number of versions on the main site.
  seedSiteRecords(site, 'ProjectSaveAssess', '考核', people.length * 4, ({ turn, by }) => {
    // People fill one month after the other. With seven people, turn 9 is the third person in
    // version 1.
    const version = site.isMain ? Math.floor(turn / people.length) : 0
    const [Examinee, Name, lost] = pickCyclic(people, turn)
    const ProjectSaveAssessDetails = items.map(([item, Scoring, TotalScore], place) => {
      const ReduceScore = lost[place] ?? 0
      return { Name: item, Scoring, TotalScore, ReduceScore, CurrentScore: TotalScore - ReduceScore }
    })
    // Dated on the same day as its version, but two hours later, so that the version exists first.
    return {
      at: `${dayOf(version)}T10:30:00`,
      ProjectSaveAssessVersion_ID: versionID(site.project, version),
      Name,
      ProjectSaveAssessDetailsID: Name,
      ProjectSaveAssessDetails,
      AssessDate: dayOf(version),
      Examiner: by,
      Examinee,
      AssessType: 0
    }
  })
}
