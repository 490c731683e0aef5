/*
 * Checks that values taken from a project by valuesOf and sent back through projectOf leave the
 * stored data as it was. The cases are those in which the form's version holds less than the
 * record.
 */
import { expect, test } from 'vitest'
import { projectOf, valuesOf } from './profile'

// In the first case the address reads "杭州市-余杭区-临溪大道-1 号"; splitting it again would make 杭州市 the
// province.
test.each([
  ['', '杭州市', '余杭区', '临溪大道-1 号'],
  ['浙江省', '', '', '临溪大道'],
  ['', '', '', '']
])('saving without changes keeps the address: %s %s %s %s', (Province, City, Area, Address) => {
  const project = { Name: '文化艺术中心', ProjectInfoExtend: { Province, City, Area, Address } }
  // A partial match, because projectOf also adds ProjectStage.
  expect(projectOf(project, valuesOf(project)).ProjectInfoExtend).toMatchObject(project.ProjectInfoExtend)
})

test('saving without changes keeps a place that has no title', () => {
  const project = { PointCoordinates: '[{"Pos":[120.1,30.2]}]' }
  const { PointCoordinates, ...values } = valuesOf(project)
  // The stored text stays without a Title, since the place is written only after a change.
  expect(projectOf(project, { ...values, PointCoordinates })).toMatchObject(project)
  const moved = { ...Object(PointCoordinates), latitude: 30.5 }
  // Once the latitude differs, the place is written anew and gains an empty Title.
  expect(projectOf(project, { ...values, PointCoordinates: moved }).PointCoordinates).toBe('[{"Pos":[120.1,30.5],"Title":""}]')
})
