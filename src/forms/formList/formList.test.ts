/*
 * Mounts the form with field descriptions and a record, acts like a user or a page, and checks the
 * record, messages and drafts that result. Fields of the type probe replace real controls where a
 * test is about the form itself. The function open returns the form with a check that validates
 * it, while tests about drafts also need the page, because calling its hide callbacks keeps the
 * draft. Dialog messages and the registered field types live outside a mounted form, so they can
 * outlast it and reach the next test.
 */
import { flushPromises, mount } from '@vue/test-utils'
import Vant from 'vant'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Component, type ComponentPublicInstance, defineComponent, h, reactive, ref, watch } from 'vue'
import { choice, codes, day, keys, lines, link, named, number, people, person, rows, text } from '@/entities/codecs'
import { defineEntity } from '@/entities/entity'
import { dialogState as dialogs } from '@/runtime/dialogs'
import { pageKey } from '@/runtime/page'
import { dateFault } from './check'
import { beforeCheck } from './context'
import FormDialog from './FormDialog.vue'
import type { FormField, FormValues } from './fields'
import { mustFit } from './fit'
import FormList from './formList.vue'
import { kinds } from './registry'

// A field type for tests, which can have a pending task.
let underWay: Promise<string | undefined> | undefined
const Probe = defineComponent({
  props: { modelValue: { type: null }, field: { type: Object, required: true } },
  setup(props) {
    // The function reads underWay when the form is checked, not at mounting, so a test can set a
    // pending task after opening the form.
    beforeCheck(() => underWay)
    return () => h('output', String(props.modelValue))
  }
})

/** Records the code of each field that is rendered again. */
let drawn: string[] = []
/**
 * As a global mixin, this hook also runs in components without a field, hence the check. Vue
 * doesn't call it for the first rendering, so that one isn't recorded.
 */
const watchDrawing = {
  updated(this: ComponentPublicInstance<{ field?: FormField }>) {
    if (this.field?.code) drawn.push(this.field.code)
  }
}

beforeEach(() => {
  kinds.probe = { component: Probe }
  underWay = undefined
  drawn = []
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * The label equals the code, so that messages name it, as in "A没有填写". Since more is spread last,
 * it can replace the label or the type. The cast turns off type checking here, so a misspelled
 * property goes unnoticed.
 */
const field = (code: string, more: object = {}) => ({ code, label: code, el: 'probe', ...more }) as unknown as FormField

const createPage = () => ({ overlays: new Set(), unsaved: new Set(), on: { hide: new Set<() => void>() }, path: '', query: {} })
const inPage = (page = createPage()) => ({
  plugins: [Vant],
  provide: { [pageKey as symbol]: page },
  mixins: [watchDrawing],
  components: { Icon: { template: '<i />' }, ChoiceChips: { template: '<i />' } }
})

/**
 * Waits until pending promises have settled, so that the first values are in place. The check
 * resolves to the record, or to false if a value is refused.
 */
async function open(fields: FormField[], record: FormValues = {}, more: object = {}) {
  const wrapper = mount(FormList as Component, { props: { formArr: fields, formObj: record, ...more }, global: inPage() })
  await flushPromises()
  return { wrapper, check: () => (wrapper.vm as unknown as { checkForm(messages?: boolean): Promise<FormValues | false> }).checkForm() }
}

test('page and form share one record, and both can change it', async () => {
  const page = ref<FormValues>({ Name: '三号楼', Extra: 7 })
  const { wrapper, check } = await open([{ code: 'Name', label: '名称' }, field('Other', { required: false })], page.value)

  page.value.Name = '四号楼'
  await flushPromises()
  expect(wrapper.find('input').element.value).toBe('四号楼')

  await wrapper.find('input').setValue('五号楼')
  // Extra has no field but must survive, and Other gets an empty text because the record lacked
  // it.
  expect(page.value).toEqual({ Name: '五号楼', Extra: 7, Other: '' })
  expect(await check()).toBe(page.value)

  await wrapper.setProps({ formObj: { Name: '六号楼' } })
  expect(wrapper.find('input').element.value).toBe('六号楼')
})

test('pasted text that is too long is rejected with a message, not cut', async () => {
  const { wrapper } = await open([{ code: 'Name', label: '标题', maxlength: 5 }], { Name: '三号楼' })
  const paste = (text: string) => {
    // The event must be cancelable, otherwise preventDefault has no effect and defaultPrevented
    // stays false.
    const event = Object.assign(new Event('paste', { cancelable: true }), { clipboardData: { getData: () => text } })
    wrapper.find('input').element.dispatchEvent(event)
    return event.defaultPrevented
  }
  // Another test's message may still be open.
  Object.assign(dialogs, { message: undefined })
  // The input holds 3 characters: 2 more make exactly 5, which is allowed, and 3 more make 6,
  // which is refused.
  expect([paste('顶板'), dialogs.message]).toEqual([false, undefined])
  expect([paste('地下室'), dialogs.message?.text]).toEqual([true, '标题最多5字，粘贴的内容过长'])
})

test('a phone number can be pasted as contacts show it', async () => {
  const { wrapper, check } = await open([{ code: 'Phone', rexType: 'phone' }])
  await wrapper.get('input').setValue('\u202D138 0013 8000\u202C')
  expect(await check()).toEqual({ Phone: '13800138000' })
})

test('a record must not end before it starts', () => {
  const dates = [
    { code: 'PlanBeginDate', label: '计划开始时间' },
    { code: 'PlanEndDate', label: '计划结束时间' }
  ]
  const check = (PlanBeginDate: string, PlanEndDate: string) => dateFault(dates, { PlanBeginDate, PlanEndDate })
  expect(check('2027-01-02', '2027-01-01')).toBe('计划结束时间不能早于计划开始时间')
  // With an empty date there is no order to check. If one side has no time, the days decide:
  // compared as texts, "2027-01-02" would come before "2027-01-02 08:00" and be refused as an end.
  for (const [start, end] of [
    ['2027-01-02', ''],
    ['', '2027-01-01'],
    ['2027-01-02 08:00', '2027-01-02'],
    ['2027-01-02', '2027-01-02 08:00']
  ] as const)
    expect(check(start, end)).toBeUndefined()
})

test('typing re-renders only the changed field and those that depend on it', async () => {
  const record = ref<FormValues>({ A: 1, B: 2 })
  await open([field('A'), field('B'), field('C', { ShowCondition: 'x.A == 2' })], record.value)
  record.value.A = 2
  await flushPromises()
  // B must be missing. C is there because its condition reads A, which changes from 1 to 2 and
  // makes it visible. The set drops repetitions, since nested components may report the same
  // field.
  expect([...new Set(drawn)]).toEqual(['A', 'C'])
})

test('a group is only shown with its heading while it has a visible field', async () => {
  const record = ref<FormValues>({ A: '否' })
  const { wrapper } = await open([field('A'), field('B', { GroupName: '加急信息', ShowCondition: 'x.A == "是"' })], record.value)
  await wrapper.setProps({ formGroupName: ['', '加急信息'] })
  expect(wrapper.find('h2').exists()).toBe(false)
  record.value.A = '是'
  await flushPromises()
  expect(wrapper.get('h2').text()).toBe('加急信息')
})

test('a draft is restored after the app was ended, but not over what the form has saved since', async () => {
  const open = async () => {
    const page = createPage()
    const form = mount(FormList as Component, { props: { formArr: [{ code: 'Note' }], formObj: { Note: '' } }, global: inPage(page) })
    await flushPromises()
    return { form, page, input: form.get('input') }
  }
  const { page, input } = await open()
  await input.trigger('focusin')
  await input.setValue('草稿')
  // Calls what the form has registered for the moment when the page is hidden. The form stays
  // mounted, as in an app that is ended from outside, and unmounting it would delete the draft.
  for (const keepDraft of page.on.hide) keepDraft()

  const { form, input: restored } = await open()
  expect(restored.element.value).toBe('草稿')
  await restored.setValue('定稿')
  ;(form.vm as unknown as { saved(): void }).saved()
  // The page now passes what was saved, and the older draft 草稿 must not replace it.
  await form.setProps({ formObj: { Note: '定稿' } })
  expect(restored.element.value).toBe('定稿')
})

test.each([
  ['of a record', defineEntity('Patrol', { Point: link, Type: codes(['日常', '危险']) })],
  ['without a record', undefined]
])('a restored draft %s keeps what others have saved meanwhile, and a single choice stays one', async (_, entity) => {
  const formArr = [{ code: 'Point', label: '点位', el: 'selectMultiple', type: 'radio' }]
  const point = (name: string) => [{ valueCode: name, valueName: name }]
  const open = async (record: FormValues) => {
    const page = createPage()
    const values = reactive<FormValues>({ ID: '1', ...record })
    const form = mount(FormList as Component, { props: { formArr, formObj: values, entity }, global: inPage(page) })
    await flushPromises()
    return { page, values, form }
  }
  const { page, values, form } = await open({ Point: point('东门'), Type: 0 })
  await form.trigger('focusin')
  values.Point = point('西门')
  await flushPromises()
  for (const keepDraft of page.on.hide) keepDraft()
  const { values: restored } = await open({ Point: point('南门'), Type: 1 })
  // Point was edited here, so 西门 wins over the 南门 that was saved meanwhile. Type wasn't, so it
  // keeps the newer 1 instead of going back to 0. The expected list has exactly one entry, so
  // joining both places in one list would fail.
  expect(restored).toMatchObject({ Point: point('西门'), Type: 1 })
})

test('fields keep their state when other fields are added or removed', async () => {
  const { wrapper, check } = await open(
    [
      { code: 'A', label: 'A' },
      { code: 'B', label: 'B' }
    ],
    { B: 'b' }
  )
  const input = wrapper.findAll('input')[1]?.element
  await wrapper.setProps({
    formArr: [
      { code: 'New', label: 'New', required: false },
      { code: 'B', label: 'B' }
    ]
  })
  // Compares the DOM element itself: if the input were created anew, it would lose the focus and
  // the cursor.
  expect(wrapper.findAll('input')[1]?.element).toBe(input)
  expect(await check()).toEqual({ A: '', B: 'b', New: '' })
})

// A text as the result is the expected message, and an object is the record that passes. Whether 0
// counts as empty depends on the field: it does for a plain probe, but not for a typed number or a
// formula's result. The wrong identity number fails by its last digit: the weighted sum of the
// first 17 is 167, which leaves 2 when divided by 11 and requires an X.
test.each<[string, FormField[], FormValues, string | FormValues]>([
  ['the first empty field', [field('A'), field('B')], { B: '' }, 'A没有填写'],
  ["a field that the record doesn't contain", [field('A')], {}, 'A没有填写'],
  ['an empty list', [field('A')], { A: [] }, 'A没有填写'],
  ['blanks', [field('A')], { A: ' \n' }, 'A没有填写'],
  ['the number 0', [field('A')], { A: 0 }, 'A没有填写'],
  ['spaces in a label', [field('A', { label: '姓&emsp;名 /' })], {}, '姓名没有填写'],
  ['a missing stamp', [field('A', { label: '盖章' })], {}, '当前节点为用章节点，请选择使用的章!'],
  ['a custom message', [field('A', { errTips: '请选择人员' })], {}, '请选择人员'],
  ["a value that doesn't match its pattern", [field('A', { rexType: 'phone', required: false })], { A: '123' }, 'A格式不对'],
  ['a wrong identity number', [field('A', { rexType: 'idCard' })], { A: '110105194912310021' }, 'A格式不对'],
  ['a custom pattern', [field('A', { rexStr: /^\d+$/g })], { A: '1a' }, 'A格式不对'],
  ['a short text', [field('A', { minlength: 3 })], { A: 'ab' }, 'A最小长度是3'],
  ['a repetition that differs', [field('A', { sameCode: 'B' }), field('B')], { A: '1', B: 1 }, 'A与B不同'],
  ['a field that its condition shows', [field('A', { required: false, ShowCondition: 'x.B == "1"' }), field('B')], { B: '1' }, 'A没有填写'],
  ['a hidden field', [field('A', { ShowCondition: 'x.B == "1"' }), field('B')], { B: '2' }, { A: '', B: '2' }],
  ['the text "0"', [field('A')], { A: '0' }, { A: '0' }],
  ['a result of 0', [{ code: 'A', el: 'input_formula', Formula: 'x.B - 1' }], { B: 1 }, { A: 0, B: 1 }],
  ['a note with a condition', [{ code: 'A', el: 'span', required: false, ShowCondition: 'x.B == 1' }], { B: 1 }, { A: '', B: 1 }],
  ['a stored amount of 0', [{ code: 'A', label: 'A', type: 'number' }], { A: 0 }, { A: 0 }],
  ['optional fields', [field('A', { required: '0' }), field('B', { required: false })], {}, { A: '', B: '' }],
  [
    'an untouched switch and empty rows',
    [
      { code: 'A', el: 's' },
      { code: 'B', el: 'addFlow2', required: false }
    ],
    {},
    { A: false, B: '[]' }
  ]
])('validates %s', async (_, fields, record, result) => {
  const { wrapper, check } = await open(fields, record)
  const checked = await check()
  // A failed check returns false, so the message is compared instead. A message left by an earlier
  // case isn't looked at when the check succeeds.
  expect(checked || dialogs.message?.text).toEqual(result)
  expect(wrapper.findAll('.van-field__error-message').map(message => message.text())).toEqual(checked ? [] : [result])
})

test('saving waits for pending tasks, and fails if one of them fails', async () => {
  const { wrapper, check } = await open([field('A')], { A: 'x' })
  let finish = (_?: string) => {}
  underWay = new Promise(done => {
    finish = done
  })
  const checking = vi.fn()
  const checked = check().then(checking)
  await flushPromises()
  expect(checking).not.toHaveBeenCalled()
  // A task reports its failure by resolving to a message, not by rejecting.
  finish('照片上传失败')
  await checked
  expect(checking).toHaveBeenCalledWith(false)
  expect(wrapper.find('.van-field__error-message').text()).toBe('照片上传失败')
})

test('formulas are calculated before the validation', async () => {
  const record = ref<FormValues>({ Count: '3', Price: '2' })
  const { check } = await open([{ code: 'Sum', el: 'input_formula', Formula: 'x.Count * x.Price' }], record.value)
  // Nothing is awaited before the check, which must therefore calculate by itself: 4 * 2 is 8,
  // while the values at mounting give 3 * 2 = 6.
  record.value.Count = '4'
  expect(await check()).toEqual({ Count: '4', Price: '2', Sum: 8 })
})

// The third entry is a part of the expected error, in some cases just the codec's name in quotes.
// Without it, the codec must be able to keep the field's example value.
test.each<[FormField, object, string?]>([
  [
    { code: 'Unit', el: 'OrzMemberList' },
    text,
    'Contract.Unit is read by "text", which can\'t keep what a field of the kind "OrzMemberList" gives'
  ],
  [{ code: 'Unit', el: 'OrzMemberList' }, named('Unit_ID')],
  [{ code: 'Unit' }, person],
  [{ code: 'Unit', el: 's' }, text, 'kind "s"'],
  [{ code: 'Unit', el: 'date', timeType: 'datetime' }, day, '"day"'],
  [{ code: 'Unit' }, number, '"number"'],
  [{ code: 'Unit', type: 'number' }, number],
  [{ code: 'Unit', el: 'picks', list: ['甲', '乙'] }, codes(['甲', '乙']), '"codes"'],
  [{ code: 'Unit', el: 'picks', list: ['甲', '乙'] }, choice(['甲', '乙'])],
  [{ code: 'Unit', el: 'selectMultiple' }, keys],
  [{ code: 'Unit', el: 'uploadFile' }, people, '"people"'],
  [{ code: 'Unit', el: 'addFlow2' }, rows({ Time: text, Status: text })]
])("the form throws if a codec can't store the values of its field: %j", async (described, codec, fault) => {
  const tried = () => mustFit(defineEntity('Contract', { Unit: codec as typeof text }), [described])
  if (fault) expect(tried).toThrow(fault)
  else tried()
})

test('a field for a single person gets one person, not a list', async () => {
  const record = ref<FormValues>({ Payee: { UserID: '7', UserName: '王建国' } })
  const fields: FormField[] = [{ code: 'Payee', label: '收款人', el: 'OrzMemberList', type: 'radio' }]
  const { wrapper, check } = await open(fields, record.value, { entity: defineEntity('Plan', { Payee: person }) })
  await vi.dynamicImportSettled()
  const picker = wrapper.findComponent({ name: 'OrzMemberList' })
  expect(wrapper.find('.chips').text()).toBe('王建国')
  // The picker reports a list even for one choice. The record must get the entry itself, because
  // the codec of Payee is the one for a single person.
  picker.vm.$emit('selectConfirm', { selected: [{ UserID: '8', UserName: '李' }] })
  expect(record.value.Payee).toEqual({ UserID: '8', UserName: '李' })
  await flushPromises()
  await wrapper.find('.chips button').trigger('click')
  // Removing the person keeps the object with empty texts. It still counts as not filled in, so
  // the check below fails.
  expect(record.value.Payee).toEqual({ UserID: '', UserName: '' })
  expect(await check()).toBe(false)
})

test('fields are shown under the name of their group, and "default" shows all fields', async () => {
  const fields = [field('A', { GroupName: '基本信息' }), field('B', { GroupName: '其他' })]
  const { wrapper } = await open(fields, { A: 'a', B: 'b' }, { formGroupName: ['基本信息', 'default'] })
  expect(wrapper.findAll('h2, output').map(element => element.text())).toEqual(['基本信息', 'a', 'a', 'b'])
})

test('a verification code is sent only to a valid number, and the countdown continues after the form is closed', async () => {
  // Must come before mounting, so that the countdown starts on the fake clock.
  vi.useFakeTimers()
  const fields: FormField[] = [
    { code: 'Phone', label: '手机', rexType: 'phone' },
    { code: 'Code', label: '验证码', el: 'yzm', relatCode: 'Phone', storage: true }
  ]
  const first = await open(fields, { Phone: '138' })
  await vi.dynamicImportSettled()
  const send = (wrapper: typeof first.wrapper) => wrapper.find('button.send')

  await send(first.wrapper).trigger('click')
  await first.wrapper.find('input').setValue('13800138000')
  await send(first.wrapper).trigger('click')
  await send(first.wrapper).trigger('click')
  // The three clicks in order: 138 isn't a phone number, the complete number is sent, and the
  // third click falls into the countdown that the second one started.
  expect(first.wrapper.emitted('yzmRelatCode')?.map(([sent]) => (sent as { results: unknown }).results)).toEqual([
    false,
    '13800138000',
    false
  ])

  first.wrapper.unmount()
  vi.advanceTimersByTime(20_000)
  // After 20 of 60 seconds, a new form must go on with 40, though it gets no number and the first
  // form is gone.
  const { wrapper } = await open(fields)
  expect(send(wrapper).text()).toBe('重新获取(40s)')
  vi.advanceTimersByTime(40_000)
  await flushPromises()
  expect(send(wrapper).text()).toBe('获取验证码')
})

test('a dialog submits nothing that the user has typed into a field that is hidden by now', async () => {
  const save = vi.fn()
  const secret = field('Secret', { ShowCondition: 'x.Type == "cloud"' })
  const question = { title: '', fields: [field('Type'), secret], values: { Type: 'by hand', Secret: 'typed' }, save }
  const dialog = mount(FormDialog, { props: { question }, global: inPage() })
  await flushPromises()
  // Calls the function that Vant's dialog calls when a button is tapped, with the name of the
  // action.
  await dialog.findComponent({ name: 'van-dialog' }).props('beforeClose')('confirm')
  expect(save.mock.calls[0]?.[0]).toEqual({ Type: 'by hand' })
})

test('choices with the same text, such as two stamps, open a picker instead of sharing one chip', async () => {
  // The index makes the values differ, while the first and the last label are equal. A chip with
  // that text couldn't tell which stamp is meant.
  const stamps = ['公章', '合同章', '公章'].map((label, i) => ({ label, value: `stamp${i}` }))
  const select = (list: typeof stamps): FormField => ({ code: 'Stamp', label: '盖章', el: 'select', isObj: true, list })
  expect((await open([select(stamps.slice(1))])).wrapper.find('.arrow').exists()).toBe(false)
  expect((await open([select(stamps)])).wrapper.find('.arrow').exists()).toBe(true)
})

test('after the phone has ended the app, fields that depend on others show again what the user has selected there', async () => {
  const page = createPage()
  async function edit() {
    const record = reactive<FormValues>({ Point: '塔吊', Hazard: '倾覆' })
    // Imitates a page that clears a value when the one it depends on changes. Restoring the draft
    // changes Point too, so a Hazard restored at the same moment would be cleared by this watcher.
    watch(
      () => record.Point,
      () => {
        record.Hazard = ''
      }
    )
    const form = mount(FormList as Component, {
      props: { formArr: [field('Point'), field('Hazard')], formObj: record },
      global: inPage(page)
    })
    await flushPromises()
    return { record, form }
  }
  const { record, form } = await edit()
  await form.trigger('focusin')
  record.Point = '升降机'
  // Lets the watcher clear Hazard first. Vue runs it later than the assignment, so without waiting
  // it would also wipe the next value.
  await flushPromises()
  // This is the same value as at the start, so a draft made just by comparing with the original
  // record would miss it.
  record.Hazard = '倾覆'
  for (const keepDraft of page.on.hide) keepDraft()

  const restored = await edit()
  expect(restored.record).toMatchObject({ Point: '升降机', Hazard: '倾覆' })
  restored.form.unmount() // which deletes the draft
})

test('a change that was undone is none, even if the field returns its list as text', async () => {
  const record = reactive<FormValues>({ Steps: ['取样'], Remark: '1' })
  const form = mount(FormList as Component, {
    props: { formArr: [field('Steps'), field('Remark')], formObj: record, entity: defineEntity('Sample', { Steps: lines, Remark: text }) },
    global: inPage()
  })
  const { changed } = form.vm as unknown as { changed(): boolean }
  await form.trigger('focusin')
  record.Steps = '["取样","送检"]'
  expect(changed()).toBe(true)
  // The field gives a text, while the record began with a list. Read as lines, both have the one
  // entry 取样.
  record.Steps = '["取样"]'
  expect(changed()).toBe(false)
  // Remark is plain text, so "[1]" must not be unpacked as a list, which could then pass for the
  // original "1".
  record.Remark = '[1]'
  expect(changed()).toBe(true)
})
