/*
 * Runs the package readers against small zip archives built in memory. `parts` is a valid mesh
 * that the mesh tests share: each spreads it into a new object, replaces or drops a part, and
 * packs the result under the stem `walls`. The other tests build their own input for the list
 * reader or pass plain paths to `addressIn`.
 */
import { strToU8, zipSync } from 'fflate'
import { describe, expect, test } from 'vitest'
import { addressIn, readList } from './package'
import { readMesh } from './package-mesh'

/** Two elements with one triangle each. Both triangles of the second element use the same vertices. */
const parts = {
  '.ver': new Float32Array([0, 0, 0, 10, 0, 0, 0, 10, 0, 5, 5, 5, 6, 5, 5, 5, 6, 5]),
  '.pos': new Uint32Array([0, 1, 2, 3, 4, 5, 5, 4, 3]),
  '.color': new Uint32Array([1, 2, 3, 4, 5, 6, 7, 8, 9].map(red => 0xff000000 + red)),
  '.normal': new Uint8Array([10, 20, 30, 40, 50, 60, 70, 80, 90]),
  '.id': new Uint32Array([125, 0, 3, 126, 3, 9]),
  '.index': new Uint32Array([125, 0, 3, 126, 3, 6])
}
type Parts = Record<string, Float32Array | Uint32Array | Uint8Array>

/**
 * Packs the whole buffer behind each array, so a shortened part must be a copy made with `slice`;
 * a `subarray` would still be packed in full.
 */
const archive = (files: Parts): Uint8Array =>
  zipSync(Object.fromEntries(Object.entries(files).map(([part, { buffer }]) => [`walls${part}`, new Uint8Array(buffer)])))

test('a vertex belongs to its element, and has the colour and shade of the last corner that uses it', async () => {
  const mesh = await readMesh(archive(parts), 'walls', false)
  // The first vertex is at zero, so the origin is too. Without textures, 100 is added to the
  // origin only, and the positions stay as they were.
  expect([mesh.origin, [...mesh.position.subarray(0, 4)]]).toEqual([
    [100, 100, 100],
    [0, 0, 0, 10]
  ])
  // Red is the lowest byte of each colour. Vertex 3 is used by corners 3 and 8, and the later one
  // wins with red 9 and shade 90.
  expect([...mesh.colour].filter((_, n) => n % 4 === 0)).toEqual([1, 2, 3, 9, 8, 7])
  expect([...mesh.element].map(code => [code & 0xffffff, code >>> 24])).toEqual([
    [0, 10],
    [0, 20],
    [0, 30],
    [1, 90],
    [1, 80],
    [1, 70]
  ])
  expect([...mesh.boxes]).toEqual([0, 0, 0, 10, 10, 0, 5, 5, 5, 6, 6, 5])
})

test('a container may list its elements in any order', async () => {
  const swap = (ranges: Uint32Array) => Uint32Array.from([...ranges.subarray(3), ...ranges.subarray(0, 3)])
  // The first range now starts at corner 3, so corners 0 to 2 are first painted as belonging to no
  // element. The second range must then overwrite them with ordinal 1.
  const mesh = await readMesh(archive({ ...parts, '.id': swap(parts['.id']), '.index': swap(parts['.index']) }), 'walls', false)
  expect([...mesh.element].map(code => code & 0xffffff)).toEqual([1, 1, 1, 0, 0, 0])
})

test('archives in the zip64 format can be read', async () => {
  // a.json, packed by "zip -fz"
  const file =
    'UEsDBC0AAAAIADZlI1698WEi//////////8GABQAYS5qc29uAQAQACgAAAAAAAAAIQAAAAAAAACrVsrNT0nNUbKKroaxlHL1qpKUdJRKKgtSgTwguza2FgBQSwECHgMt' +
    'AAAACAA2ZSNevfFhIiEAAAD/////BgAMAAAAAAABAAAApIEAAAAAYS5qc29uAQAIACgAAAAAAAAAUEsGBiwAAAAAAAAAHgMtAAAAAAAAAAAAAQAAAAAAAAABAAAAAAAAAEAAAAAAAAAAWQAAAAAAAABQSwYHAAAAAJkAAAAAAAAAAQAAAFBLBQYAAAAAAQABAEAAAAD/////AAA='
  expect((await readList(Buffer.from(file, 'base64'), 'a')).entries).toEqual([{ model: 'm.zb', type: 'zb' }])
})

test('the names in an archive may be in GBK', async () => {
  const file = Buffer.from(zipSync({ 'ab.json': strToU8('{"model":[{"model":"m.zb","type":"zb"}]}') }))
  // The name occurs in the local header and in the central directory, hence the loop. Two bytes
  // replace two, so the lengths and offsets in the archive stay valid.
  for (let at = file.indexOf('ab.json'); at >= 0; at = file.indexOf('ab.json')) file.set([0xc7, 0xbd], at)
  expect((await readList(file, '墙')).entries).toHaveLength(1)
})

describe('a damaged mesh is rejected:', () => {
  const { '.id': _, ...withoutIds } = parts
  // The message is matched too, so that a case can't pass because of a different check. For
  // example, 17 coordinates aren't a multiple of three, and corner index 6 is one past the last of
  // six vertices.
  test.each<[string, Parts, RegExp]>([
    ['a part is missing', withoutIds, /lacks "walls.id"/],
    ['a part is truncated', { ...parts, '.ver': parts['.ver'].slice(0, 17) }, /cut off/],
    ['a corner refers to a missing vertex', { ...parts, '.pos': new Uint32Array([0, 1, 2, 3, 4, 6, 5, 4, 3]) }, /corner without vertex/],
    ['an element reaches beyond the corners', { ...parts, '.id': new Uint32Array([125, 0, 3, 126, 3, 10]) }, /beyond the mesh/],
    ['an element ends before it starts', { ...parts, '.index': new Uint32Array([125, 3, 0, 126, 3, 6]) }, /beyond the mesh/],
    ['colours are missing', { ...parts, '.color': parts['.color'].slice(1) }, /without colour/],
    [
      'a vertex is infinitely far',
      { ...parts, '.ver': parts['.ver'].map((at, n) => (n ? at : Number.NEGATIVE_INFINITY)) },
      /without a place/
    ]
  ])('%s', async (_, files, message) => {
    await expect(readMesh(archive(files), 'walls', false)).rejects.toThrow(message)
  })

  test('nothing is unzipped if any part claims an excessive size', async () => {
    const file = archive(parts)
    // Finds the headers of the central directory, where the method is at byte 10 and the unpacked
    // size at byte 24.
    const entries = [...file.keys()].filter(n => file[n] === 0x50 && file[n + 1] === 0x4b && file[n + 2] === 1)
    const directory = new DataView(file.buffer)
    directory.setUint16((entries[0] as number) + 10, 99, true)
    await expect(readMesh(file, 'walls', false)).rejects.toThrow(/unknown method/)
    directory.setUint16((entries.at(-1) as number) + 10, 0, true)
    // The first part still has the unknown method 99, so the excessive size of the last part must
    // be noticed before the first is unpacked.
    directory.setUint32((entries.at(-1) as number) + 24, 0xfffffff0, true)
    await expect(readMesh(file, 'walls', false)).rejects.toThrow(/more than/)
  })
})

test('the list of a package can contain numbers as text and empty items, and is rejected without its required fields', async () => {
  const read = (list: object | string) =>
    readList(zipSync({ 'a.json': strToU8(typeof list === 'string' ? list : JSON.stringify(list)) }), 'a')
  // Only the first copy remains: `null` is dropped as an item, and "far" parses to NaN.
  const copies = [{ Id: '7', OffsetX: '1.5', OffsetY: 0, OffsetZ: '-2' }, null, { Id: 8, OffsetX: 'far', OffsetY: 0, OffsetZ: 0 }]
  expect(await read({ model: [null, { model: 'm', type: '101' }], instance: [null, { MainId: 5, Ids: copies }] })).toEqual({
    entries: [{ model: 'm', type: '101' }],
    templates: [{ id: 5, copies: [{ id: 7, offset: [1.5, 0, -2] }] }],
    grids: []
  })
  expect((await read({ model: [{ model: 'm.zb', type: 'zb' }] })).entries).toHaveLength(1)
  // The last list fails because its type isn't "zb" and it has no `instance`.
  for (const bad of ['no list', '[', 'null', { model: [], instance: [] }, { model: [{ model: 'm' }] }])
    await expect(read(bad)).rejects.toThrow()
})

test("names in a package can't refer to files outside its folder", () => {
  const folder = 'http://host/models/a/'
  expect(addressIn(folder, 'zb/墙 1.zb')).toBe('http://host/models/a/zb/%E5%A2%99%201.zb')
  // In http URLs, the parser treats a backslash like a slash, so the last name also climbs out of
  // the folder.
  for (const name of ['../b/b.json', '/etc', 'http://other/x', '//other/x', 'zb/../../b', 'javascript:alert(1)', '..\\b'])
    expect(() => addressIn(folder, name), name).toThrow(/outside/)
})
