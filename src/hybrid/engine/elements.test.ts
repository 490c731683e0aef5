/*
 * Checks three lookups: elements by ID, boxes by region and triangles by ray. The first and last
 * are compared with results worked out by hand, the spatial search with a test of each box in
 * turn. Each test builds its own data, so their order doesn't matter.
 */
import { Box3, BufferAttribute, BufferGeometry, Matrix4, Ray, Vector3 } from 'three'
import { expect, test } from 'vitest'
import { ElementIndex } from './elements-index'
import { ElementSpace } from './elements-space'
import { meetTriangles } from './elements-triangles'

test('all parts of an element are found by its ID, even in several meshes', () => {
  const index = new ElementIndex([new Uint32Array([7, 4294967295, 9]), new Uint32Array([]), new Uint32Array([9, 7, 7])])
  const find = (id: number) => {
    const found = new Set<number>()
    index.find(id, found)
    return [...found].sort()
  }
  // Ordinals run on across the lists, and the empty one takes none, so the last list holds 3 to 5.
  // As 32-bit integers, -1 would become 4294967295 and 7.5 would become 7, yet neither may match.
  expect([7, 9, 4294967295, 8, -1, 7.5].map(find)).toEqual([[0, 4, 5], [2, 3], [1], [], [], []])
})

test('the spatial index finds the same elements as a full search, also after they have moved', () => {
  // Pseudo-random, but the same in each run.
  const at = (n: number) => Math.floor(Math.abs(Math.sin(n) * 1e7) % 1000)
  // Six numbers a box: a corner with coordinates from 0 to 999, then the same corner plus 10.
  const boxes = Float32Array.from({ length: 6000 }, (_, i) => at(Math.floor(i / 6) * 3 + (i % 3)) + (i % 6 > 2 ? 10 : 0))
  const space = new ElementSpace(boxes)
  const wanted = new Box3(new Vector3(100, 200, 300), new Vector3(400, 500, 600))
  for (const shifts of [undefined, Float32Array.from({ length: 3000 }, (_, i) => at(i) / 2)]) {
    space.move(shifts)
    const all = Array.from({ length: 1000 }, (_, ordinal) => ordinal).filter(ordinal => space.box(ordinal).intersectsBox(wanted))
    const found: number[] = []
    space.search(
      box => box.intersectsBox(wanted),
      ordinal => found.push(ordinal)
    )
    expect(found.sort((a, b) => a - b)).toEqual(all)
    // Two empty lists would also be equal, so the region must contain some elements.
    expect(all.length).toBeGreaterThan(5)
  }
})

test('a ray hits the nearest accepted triangle of a moved mesh, from either side', () => {
  // Two triangles, one above the other.
  const corners = [0, 0, 0, 10, 0, 0, 0, 10, 0, 0, 0, 5, 10, 0, 5, 0, 10, 5]
  const geometry = new BufferGeometry().setAttribute('position', new BufferAttribute(new Float32Array(corners), 3))
  geometry.setIndex([0, 1, 2, 3, 4, 5])
  // The turn takes local (x, y) to (-y, x), so a ray at x = -2, y = 2 meets local (2, 2), inside
  // both triangles, at z 101 and 106. Near 5e8, single precision has steps of 32 and would lose
  // such offsets.
  const place = new Matrix4().makeRotationZ(Math.PI / 2).setPosition(5e8, 0, 101)
  const meet = (x: number, z: number, way: 1 | -1, counts?: (hit: { point: Vector3 }) => boolean) => {
    const hit = meetTriangles(geometry, [0, 6], place, new Ray(new Vector3(5e8 + x, 2, z), new Vector3(0, 0, way)), counts)
    return hit && [hit.point.z, hit.normal.z, hit.distance].map(number => Math.round(number * 1000) / 1000)
  }
  expect(meet(-2, 200, -1)).toEqual([106, 1, 94])
  expect(meet(-2, 0, 1)).toEqual([101, 1, 101])
  expect(meet(-2, 200, -1, ({ point }) => point.z < 105)).toEqual([101, 1, 99])
  expect([meet(2, 200, -1), meet(-2, 200, 1), meet(-9, 200, -1)]).toEqual([undefined, undefined, undefined])
})
