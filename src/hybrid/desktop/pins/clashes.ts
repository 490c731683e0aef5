/** Clash reports, with a form for each clash. */
import { reactive } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { addClash, addClashReport, deleteClash, editClash } from '@/api/ModelDesk'
import { type Clash, type ClashReport, getClash, getClashes, getClashReports } from '@/api/ModelViewer'
import { uploadFile } from '@/api/upload'
import { actOn } from '@/common/actOn'
import { once, onceEach } from '@/common/once'
import { createTurns } from '@/common/turns'
import { usePageData } from '@/components/load'
import { day } from '@/entities/codecs'
import { acceptAll, createMergedEdit } from '@/entities/edit'
import { parseList } from '@/entities/json'
import { isSame, merge } from '@/entities/merge'
import { isEmpty } from '@/forms/formList/check'
import { showError, showSuccess } from '@/runtime/dialogs'
import { isMissing, keepSubmission } from '@/utils/request'
import { clashKinds, clashPins } from '../../panels/clashFacts'
import type { Board } from './panel'

/** The values of the form. */
type Draft = Partial<AnyRecord> & { ImageUrl: string[] }
const drafted = (clash: Clash): Draft => ({ ...clash, SendDate: day.read(clash.SendDate), ImageUrl: parseList<string>(clash.ImageUrl) })
const written = (draft: Draft) => ({ ...draft, ImageUrl: JSON.stringify(draft.ImageUrl) })

export function createClashForms({ scene, turns, open, close }: Board) {
  const ProjectID = scene.project
  const chosen = createTurns()

  /** The clash in the form, as it was loaded. */
  let shown: Draft = { ImageUrl: [] }
  let saveEdit: ReturnType<typeof saveEditOf> | undefined
  const saveEditOf = (opened: Clash) =>
    createMergedEdit({
      opened,
      newest: () => getClash({ ProjectID, ID: opened.ID }),
      valuesOf: drafted,
      async send(merged, stored): Promise<Clash> {
        const sent = written(merged)
        return { ...stored, ...sent, ...(await editClash(sent, { ProjectID, ID: opened.ID })) }
      }
    })
  /** Opens an empty form. */
  function empty(): void {
    problem.DetailInfo = { ImageUrl: [] }
  }
  /** Shows a clash as it is stored now. What the user has typed since `before` stays. */
  function update(clash: Clash, before: Draft): void {
    saveEdit = saveEditOf(clash)
    shown = drafted(clash)
    Object.assign(problem.DetailInfo, merge({}, before, { ...shown, ...problem.DetailInfo }, shown))
  }

  const problem = reactive({
    isShow: false,
    TypeList: clashKinds,
    /** Index in the list above. */
    FilterDataType: 0,
    OptimizationproposalList: [] as ClashReport[],
    /** ID of the report to which a new clash is added. */
    AvtiveOptimizationproposalID: '',
    /** Whether the next new clash creates a new report. */
    isSetOptimizationproposal: false,
    TypeInfo: { DataType: 0, Name: '' },
    DetailInfo: { ImageUrl: [] } as Draft,

    /** Whether a report has the selected type. */
    myFilter: ({ DataType }: ClashReport): boolean => Number(DataType) === problem.FilterDataType,

    /** Opens the panel, by default with an empty form. */
    async Get(isNew = true): Promise<void> {
      open(true)
      problem.isShow = true
      if (isNew) empty()
      const isLast = turns.begin()
      const reports = (await getClashReports({ ProjectID })) ?? []
      if (isLast()) problem.OptimizationproposalList = reports
    },

    /** Pins the clashes of a report. A click opens one in the form. */
    async openTuDing({ ID }: Pick<ClashReport, 'ID'>): Promise<void> {
      const isLast = turns.begin()
      const { details } = await getClashes({ ProjectID, projectOptimizationproposalID: ID })
      if (!isLast()) return
      const pins = clashPins(details ?? [])
      if (pins.length) scene.clashes.addTudingByTwoElement(pins, id => void problem.onClickTuDing(id))
      else showError(details?.length ? '查找到的数据中没有发现有关联模型的数据!!!' : '没有需要打开的图钉')
    },
    /** Opens a clash in the form. */
    async onClickTuDing(ID: string): Promise<void> {
      const isLast = chosen.begin()
      const [clash] = await Promise.all([getClash({ ProjectID, ID }), problem.Get(false)])
      if (!isLast()) return
      problem.DetailInfo = drafted(clash)
      update(clash, problem.DetailInfo)
      problem.FilterDataType = Number(clash.DataType)
    },

    /** Takes the two selected elements into the form. */
    LinkModel(): void {
      const [left, right, ...more] = scene.selection.ids.value
      if (left && right && !more.length) {
        const [LeftModleID, LeftGliID, RightModleID, RightGliID] = [left.ModelID, left.ID, right.ModelID, right.ID]
        Object.assign(problem.DetailInfo, { LeftModleID, LeftGliID, RightModleID, RightGliID })
        showSuccess('关联成功!!!')
      } else showError('请选择2个碰撞的模型构件!')
    },

    /** Adds a picture from the clipboard to the form. */
    async paste({ clipboardData }: ClipboardEvent): Promise<void> {
      const picture = clipboardData?.files[0]
      if (!picture) return
      const draft = problem.DetailInfo
      const { FileID } = await uploadFile(picture, { name: '截图.png' })
      draft.ImageUrl.push(`/api/File/${FileID}`)
    },
    /** Removes a picture from the form. */
    ImageUrlRemove(place: number): void {
      problem.DetailInfo.ImageUrl.splice(place, 1)
    },

    /** Switches between a new and an existing report for the next clash. */
    OpenSetOptimizationproposal(): void {
      problem.isSetOptimizationproposal = !problem.isSetOptimizationproposal
    },

    /** Saves the form. */
    Save: onceEach(
      async (): Promise<void> => {
        const draft = problem.DetailInfo
        if (Object.values(draft).every(isEmpty)) return showError('请输入相关信息！')
        const sent = { ...draft, ImageUrl: [...draft.ImageUrl] }
        const isNew = !draft.ID
        const clash = await (isNew ? add(sent) : saveEdit?.(sent, acceptAll))
        if (!clash) return
        showSuccess(isNew ? '添加成功' : '修改成功')
        if (problem.DetailInfo === draft) update(clash, sent)
      },
      (): unknown => problem.DetailInfo
    ),

    /** Deletes the clash in the form. */
    delete: onceEach(
      async (): Promise<void> => {
        const { ID, Revision } = problem.DetailInfo
        if (!ID) return
        await actOn({ ID, Revision }, () => deleteClash({ ProjectID, ID }))
        empty()
        showSuccess('删除成功')
      },
      (): unknown => problem.DetailInfo
    ),

    /** Closes the panel. */
    Close(): void {
      problem.isShow = false
      close()
    }
  })

  /** Clashes that are saved at the same time share their new report. */
  const addReport = once(async (): Promise<ClashReport> => {
    const report = { ...problem.TypeInfo, ...(await addClashReport({ ...problem.TypeInfo }, { ProjectID })) }
    problem.OptimizationproposalList.push(report)
    // The report is saved now. If saving the clash fails, a retry must not create another one.
    Object.assign(problem, { AvtiveOptimizationproposalID: report.ID, isSetOptimizationproposal: false })
    return report
  })
  /** Adds a clash to its report. Resolves to `undefined` if there is none. */
  async function add(draft: Draft): Promise<Clash | undefined> {
    const send = keepSubmission()
    const report = await reportOfNew()
    if (!report) return
    const { ID, DataType } = report
    return send(() => addClash({ ...written(draft), DataType, ProjectOptimizationproposal_ID: ID }, { ProjectID }))
  }
  async function reportOfNew(): Promise<Pick<ClashReport, 'ID' | 'DataType'> | undefined> {
    if (problem.isSetOptimizationproposal) {
      if (!problem.TypeInfo.Name) return void showError('名称不能为空')
      return addReport()
    }
    const report = problem.OptimizationproposalList.find(({ ID }) => ID === problem.AvtiveOptimizationproposalID)
    return report ?? void showError('请选择(管综优化建议单/三维校审单/预留孔洞分析单)! 如没有可以从碰撞问题生成!!!')
  }

  usePageData(async () => {
    const draft = problem.DetailInfo
    if (!draft.ID) return true
    try {
      const clash = await getClash({ ProjectID, ID: draft.ID }, { quiet: true })
      if (problem.DetailInfo === draft) update(clash, shown)
    } catch (error) {
      if (!isMissing(error)) return false
      if (problem.DetailInfo === draft && isSame(draft, shown)) empty()
    }
    return true
  })
  return problem
}
