/*
 * Builds the work on a cost project as two parallel trees, one of tasks with their cost and one of
 * quantities, each with a lead row per profession and a row per part below it. The amount sent in
 * is split by the share of the profession and then by a falling weight for each part. Every task,
 * lead or part, is handed on to `storePerformance`, which derives the fees from its cost. IDs are
 * computed from the project, the profession and the place of the part, so rows can refer to each
 * other without being read back.
 */
import { attachmentsJson } from '../../files'
import { writer } from '../../line'
import { dateDaysAgo, pickCyclic, stableId } from '../../make'
import type { Name } from '../../people'

/**
 * The place in this list delays the planned dates, and the names are the keys of `parts`. The
 * reports and drafts of a project go through the same list, so a new profession also adds a
 * report.
 */
export const professions = ['土建', '安装', '市政'] as const
export const compilers: Name[] = ['蒋明哲', '唐佳颖', '高一鸣']

/** The share of each profession in a project's cost, and its parts. */
const parts: Record<(typeof professions)[number], [share: number, ...works: [building: string, work: string][]]> = {
  土建: [
    0.62,
    ['1 号楼', '主体结构'],
    ['1 号楼', '装饰装修'],
    ['2 号楼', '主体结构'],
    ['2 号楼', '装饰装修'],
    ['3 号楼', '主体结构'],
    ['3 号楼', '装饰装修'],
    ['地下室', '基坑与主体'],
    ['门卫、围墙', '']
  ],
  安装: [
    0.27,
    ['1 号楼', '给排水'],
    ['1 号楼', '电气'],
    ['2、3 号楼', '给排水'],
    ['2、3 号楼', '电气'],
    ['地下室', '暖通与消防'],
    ['', '电梯']
  ],
  市政: [0.11, ['', '道路'], ['', '雨污水管网'], ['', '景观绿化'], ['', '室外照明']]
}

/** The sheet that a reviewer fills in: wider than a phone. */
const sheet = (rows: string[][]) =>
  `<table><tr>${['序号', '审核内容', '编制金额(元)', '校核金额(元)', '校核意见', '复核意见'].map(name => `<th>${name}</th>`).join('')}</tr>${rows
    .map((cells, turn) => `<tr>${[turn + 1, ...cells].map(cell => `<td>${cell}</td>`).join('')}</tr>`)
    .join('')}</table>`

/** The cost of a part of the works. */
const worth = (amount: number) => ({
  ContractPrice: Math.round(amount * 0.9),
  EstimatedCost: Math.round(amount),
  Cost: Math.round(amount * 0.914),
  EstimatedSteelCount: Math.round(amount / 41_000),
  SteelCount: Math.round(amount / 42_200),
  EstimatedArea: Math.round(amount / 4000),
  NuclearReductionRate: 8.6
})

/** The compilers of each part, their work, and their fees. */
export function storeTasks(ID: string, sent: number, begun: number): void {
  const write = writer(ID, '陈思远')
  for (const [place, Professional] of professions.entries()) {
    const [share, ...works] = parts[Professional]
    // The two trees need separate root IDs, because their rows live in different tables but
    // describe the same work. The external person at the end computes the task ID of the first
    // profession again with the same arguments.
    const roots = { task: stableId(ID, 'task', Professional), quantity: stableId(ID, 'quantity', Professional) }
    // Later professions and parts start and end later. The first lead row runs from day 12 to day
    // 52 after the start; the second part of the third profession runs from day 19 to day 62.
    const planned = (turn: number) => ({
      PlanStartDate: dateDaysAgo(begun - 12 - place * 3 - turn),
      PlanCompleteDate: dateDaysAgo(begun - 52 - place * 4 - turn * 2),
      ExpirationReminderDay: 3
    })
    const common = { Professional, AnnexFile: attachmentsJson(['quantities', `${Professional}工程量计算表`]), Remark: '' }
    const lead = { ...common, ...planned(0), Parent_ID: null, UserName: '陈思远' as const, Name: '', WorkName: '' }
    const files = { Remark: place ? '' : '<p>钢筋按施工图与<b>变更单 1–6</b> 计算。</p>' }

    write('CostProjectWorkTask', { ...lead, ...worth(sent * share), ID: roots.task, CostProjectWorkTaskMembers: null })
    // The sum of the parts, which come to 1860, 2100, 2340…
    const sum = works.length * (1740 + works.length * 120)
    // The closed formula has to agree with `quantity` in the loop below. For four parts it gives 4
    // × 2220 = 8880, which is 1860 + 2100 + 2340 + 2580.
    write('CostProjectQuantityWorkTask', { ...lead, ...files, ID: roots.quantity, WorkAmount: sum })
    storePerformance(ID, roots.task, { ...lead, ...worth(sent * share) }, sum, true)
    // Two review sheets per profession, with one line for each part. Adding `turn` shifts the
    // remarks by one, so the second sheet does not repeat those of the first.
    write(
      'CostProjectWorkTaskForm',
      ...['工程量校审表', '计价校审表'].map((Name, turn) => ({
        by: '许静怡' as const,
        CostProjectWorkTask_ID: roots.task,
        Name: `${Professional}${Name}`,
        Content: sheet(
          works.map(([building, work], row) => [
            `${building}${work}`,
            `${(row + 2) * 316_480}`,
            `${(row + 2) * 309_200}`,
            pickCyclic(['支模高度未分段', '同意', '钢筋接头重复计取'], row + turn),
            pickCyclic(['已修改', ''], row)
          ])
        )
      }))
    )

    // The parts weigh 9, 8, 7 and so on, and this is the sum of the weights: 44 for eight parts.
    // If 10,000,000 was sent in, the first profession has 6,200,000 and its first part 9/44 of
    // that, about 1,268,182. A tenth part would weigh nothing.
    const whole = works.reduce((sum, _, turn) => sum + 9 - turn, 0)
    for (const [turn, [Name, WorkName]] of works.entries()) {
      // Adding the place of the profession lets each one begin with a different compiler.
      const UserName = pickCyclic(compilers, turn + place)
      const task = stableId(roots.task, turn)
      const own = { ...common, ...planned(turn), UserName, Name, WorkName }
      const quantity = 1860 + turn * 240
      const amounts = worth((sent * share * (9 - turn)) / whole)
      // The newest parts are still in progress.
      const steps = Math.max(4 - turn, 1)
      // `steps` is 4 for the first part, then 3 and 2, and 1 for all later ones. Steps below that
      // number are complete, nine days apart from day 20 after the start, and the others have no
      // date.
      write('CostProjectWorkTask', {
        ...own,
        ...amounts,
        ID: task,
        Parent_ID: roots.task,
        AuditStatus: pickCyclic([3, 3, 2, 1, 1, 0], turn),
        CostProjectWorkTaskMembers: [{ UserName, Professional, Qualifications: '二级造价工程师' }],
        ProgressParam: ['工程量计算', '套价', '自检', '复核'].map((step, number) => ({
          ID: stableId(task, number),
          TaskID: task,
          Name: step,
          IsComplete: number < steps,
          CompleteDate: number < steps ? dateDaysAgo(begun - 20 - number * 9) : null
        }))
      })
      // The same part in the tree of quantities. These amounts add up to the `WorkAmount` of the
      // root.
      write('CostProjectQuantityWorkTask', {
        ...own,
        ID: stableId(roots.quantity, turn),
        Parent_ID: roots.quantity,
        WorkAmount: quantity,
        AuditStatus: pickCyclic([3, 3, 2, 1, 0], turn)
      })
      storePerformance(ID, task, { ...own, ...amounts }, quantity, false)
    }
  }
  // An external person whose profession is unknown.
  write('CostProjectWorkTask', {
    ...worth(0),
    ...{
      ID: stableId(ID, 'task', 'expert'),
      Parent_ID: stableId(ID, 'task', '土建'),
      Professional: '',
      UserName: '',
      Name: '幕墙',
      WorkName: '顾问'
    },
    ...{ PlanStartDate: null, PlanCompleteDate: null, ExpirationReminderDay: null, AnnexFile: '[]' },
    CostProjectWorkTaskMembers: [{ UserName: '葛春来', Professional: '', Qualifications: '一级造价工程师' }]
  })
}

/**
 * The index signature lets whole task rows pass through with all their fields. Those fields are
 * `unknown`, which is why `Cost` goes through `Number` before it is used in a sum.
 */
interface Work {
  UserName: Name
  Professional: string
  EstimatedCost: number
  [field: string]: unknown
}

/** The fee of a person: the estimated and the actual amount, with the value of the quantities and the manual adjustment. */
function storePerformance(ID: string, task: string, work: Work, quantity: number, isLead: boolean): void {
  const write = writer(ID, '陈思远')
  for (const [turn, category] of ['预估', '实际'].entries()) {
    // A lead earns 0.04% of the cost and a compiler 0.13%, and the actual fee is 6% below the
    // estimate. A lead with a cost of 6,200,000 gets 2480 estimated and 2331 actual.
    const declared = Math.round(work.EstimatedCost * (isLead ? 0.0004 : 0.0013) * (1 - turn * 0.06))
    // The estimate is declared, checked and checked again 40, 34 and 28 days ago, the actual fee
    // 20, 14 and 8 days ago. Half of the actual fee is paid, nothing of the estimate.
    const fees = {
      DeclareAmount: declared,
      InitialAmount: Math.round(declared * 0.95),
      RepeatAmount: Math.round(declared * 0.92),
      TotalPayedAmount: turn ? Math.round(declared * 0.5) : 0,
      DeclareDate: dateDaysAgo(40 - turn * 20),
      InitialDate: dateDaysAgo(34 - turn * 20),
      RepeatDate: dateDaysAgo(28 - turn * 20),
      PayableDate: turn ? dateDaysAgo(5) : null
    }
    // The task's own fields go first, so that the fees and the empty remark replace any of the
    // same name. The difference is negative, because the cost is 91.4% of the estimate.
    const performance = {
      ...work,
      ...fees,
      FinalizeCost: work.Cost,
      DiffAmount: Number(work.Cost) - work.EstimatedCost,
      Cardinality: 1.2,
      StandarRate: 0.35,
      CorrectNumber: 1,
      InitialNumber: 0.95,
      RepeatNumber: 0.92,
      ProjectUserName: '陈思远',
      Remark: ''
    }
    write('CostProjectWorkTaskPerformance', {
      ...performance,
      ID: stableId(task, category),
      CostProjectWorkTask_ID: task,
      category,
      TaskSort: isLead ? 1 : 2,
      Reason: ''
    })
    // The estimate ends here; the rows below belong to the actual fee.
    if (!turn) continue
    // `DeclareAmount` holds the quantity in this table, and the declared fee moves to
    // `WorkAmount`. Both must stand after the spread, which brings in the fee as `DeclareAmount`.
    write('CostProjectQuantityWorkTaskPer', {
      ...performance,
      ID: stableId(task, 'quantity'),
      Role: isLead ? 0 : 1,
      WorkAmount: declared,
      DeclareAmount: quantity,
      PerformanceRate: isLead ? 0.3 : 0.7
    })
    // Leads only, so a project gets one manual adjustment per profession.
    if (isLead)
      write('CostProjectPerformanceImport', {
        ...performance,
        ID: stableId(task, 'import'),
        UserName: '高一鸣',
        Name: '现场踏勘',
        WorkName: '对数配合',
        SubmitCost: work.EstimatedCost,
        EstimatedArea: '8,200 ㎡'
      })
  }
}
