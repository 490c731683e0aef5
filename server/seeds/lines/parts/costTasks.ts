import { annex } from '../../files'
import { writer } from '../../line'
import { day, idOf, list, pick } from '../../make'
import type { Name } from '../../people'

export const professions = ['土建', '安装', '市政'] as const
export const compilers: Name[] = ['蒋明哲', '唐佳颖', '高一鸣']

/** Who compiles which part, what it took, and what he gets for it. */
export function storeTasks(ID: string, sent: number, begun: number): void {
  const write = writer(ID, '陈思远')
  for (const [place, Professional] of professions.entries()) {
    const [root, quantityRoot] = [idOf(ID, 'task', Professional), idOf(ID, 'quantity', Professional)]
    const dates = { PlanStartDate: day(begun - 20), PlanCompleteDate: day(begun - 70), ExpirationReminderDay: 3 }
    const money = {
      ContractPrice: sent * 0.9,
      EstimatedCost: sent,
      Cost: sent * 0.914,
      EstimatedSteelCount: 420,
      SteelCount: 408,
      EstimatedArea: 8_200,
      NuclearReductionRate: 8.6
    }
    const base = { Professional, ...dates, Remark: '', AnnexFile: annex('quantities') }
    write('CostProjectWorkTask', {
      ...base,
      ...money,
      ID: root,
      Parent_ID: null,
      UserName: '陈思远',
      Name: '',
      WorkName: '',
      CostProjectWorkTaskMembers: []
    })
    write('CostProjectQuantityWorkTask', {
      ...base,
      ID: quantityRoot,
      Parent_ID: null,
      UserName: '陈思远',
      Name: '',
      WorkName: '',
      WorkAmount: 0
    })
    for (const [turn, UserName] of compilers.entries()) {
      const part = { Name: `${turn + 1} 号楼`, WorkName: pick(['主体', '装饰', '措施'], turn), UserName }
      const task = idOf(root, turn)
      const params = ['工程量计算', '套价', '自检', '复核'].map((Name, step) => ({
        ID: idOf(task, step),
        TaskID: task,
        Name,
        IsComplete: step < 3 - turn,
        CompleteDate: step < 3 - turn ? day(begun - 30 - step * 9) : null
      }))
      write('CostProjectWorkTask', {
        ...base,
        ...money,
        ...part,
        ID: task,
        Parent_ID: root,
        AuditStatus: pick([3, 2, 1], turn),
        CostProjectWorkTaskMembers: [{ UserName, Professional, Qualifications: '二级造价工程师' }],
        ProgressParam: params
      })
      write('CostProjectQuantityWorkTask', {
        ...base,
        ...part,
        ID: idOf(quantityRoot, turn),
        Parent_ID: quantityRoot,
        WorkAmount: 1_860 + turn * 240
      })
      const share = Math.round(sent * 0.0004 * (turn + 2))
      const rates = { Cardinality: 1.2, StandarRate: 0.35, CorrectNumber: 1, InitialNumber: 0.95, RepeatNumber: 0.92 }
      const fees = { DeclareAmount: share, InitialAmount: share * 0.95, RepeatAmount: share * 0.92, TotalPayedAmount: share * 0.5 }
      const when = { DeclareDate: day(40), InitialDate: day(34), RepeatDate: day(28), PayableDate: day(20), ProjectUserName: '陈思远' }
      const performance = {
        ...part,
        ...rates,
        ...fees,
        ...when,
        Professional,
        ContractPrice: money.ContractPrice,
        EstimatedCost: sent,
        SubmitCost: sent,
        FinalizeCost: money.Cost,
        DiffAmount: money.Cost - sent,
        NuclearReductionRate: 8.6,
        EstimatedArea: '8 200 ㎡',
        AnnexFile: '[]',
        Remark: ''
      }
      for (const category of ['预估', '实际'])
        write(
          'CostProjectWorkTaskPerformance',
          ...list(3, number => ({
            ...performance,
            category,
            TaskSort: number ? 2 : 1,
            CostProjectWorkTask_ID: task,
            Name: `${turn + 1}-${number + 1} 号楼`,
            Reason: ''
          }))
        )
      write('CostProjectPerformanceImport', performance)
      write('CostProjectQuantityWorkTaskPer', { ...performance, Role: turn % 2, WorkAmount: 1_860, PerformanceRate: 0.92 + place * 0.01 })
    }
  }
}
