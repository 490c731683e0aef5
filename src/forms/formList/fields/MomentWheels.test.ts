/*
 * Mounts the wheels on a leap day, taps another year, and checks the date that they then report.
 */
import { mount } from '@vue/test-utils'
import { Picker } from 'vant'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import MomentWheels from './MomentWheels.vue'

test('29 February becomes 28 February if the user selects a year without a leap day', async () => {
  // The handler returns each update as a prop, as `v-model` does in a parent. Without it, the
  // check below would see the initial date.
  const picker = mount(MomentWheels, {
    props: {
      modelValue: ['2028', '02-29', '09', '30'],
      'onUpdate:modelValue': (wheels: string[]) => picker.setProps({ modelValue: wheels }),
      years: { minDate: new Date(2020, 0, 1), maxDate: new Date(2030, 11, 31) }
    },
    global: { plugins: [Picker] }
  })
  await picker
    .findAll('li')
    .find(item => item.text().startsWith('2027'))
    ?.trigger('click')
  await nextTick()
  await nextTick()
  expect(picker.props('modelValue')).toEqual(['2027', '02-28', '09', '30'])
})
