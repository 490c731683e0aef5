import { expect, test } from 'vitest'
import { projectOf, valuesOf } from './profile'

test.each([
  ['', '杭州市', '余杭区', '临溪大道-1 号'],
  ['浙江省', '', '', '临溪大道'],
  ['', '', '', '']
])('saving without changes keeps the address: %s %s %s %s', (Province, City, Area, Address) => {
  const project = { Name: '文化艺术中心', ProjectInfoExtend: { Province, City, Area, Address } }
  expect(projectOf(project, valuesOf(project)).ProjectInfoExtend).toMatchObject(project.ProjectInfoExtend)
})
