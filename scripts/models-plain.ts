import { strToU8, zipSync } from 'fflate'
import { boxCorners, boxPositions, bytes, type Files, packList, type Triple } from './models-pack'

/** Creates a glTF model of one mesh with its data. `parts` are the other lists of the asset. */
export function packAsset(stem: string, data: Buffer, primitive: object, parts: object): Files {
  const asset = {
    asset: { version: '2.0' },
    scene: 0,
    scenes: [{ nodes: [0] }],
    nodes: [{ mesh: 0 }],
    meshes: [{ primitives: [primitive] }],
    buffers: [{ byteLength: data.length, uri: `data:application/octet-stream;base64,${data.toString('base64')}` }],
    ...parts
  }
  return {
    ...packList(stem, { model: [{ model: 'box.zb', type: 'zb' }] }),
    [`${stem}/zb/box.zb`]: zipSync({ 'box.zb': strToU8(JSON.stringify(asset)) })
  }
}

/**
 * Creates a glTF model of one box, with its data in a second file, and a texture that can't be loaded. The file is in units of 100 metres
 * with y up, so x, y and z of the world are z, x and y in the file.
 */
export function packGltf(stem: string, { at, size }: { at: Triple; size: Triple }): Files {
  const turn = ([x, y, z]: Triple): Triple => [y / 1e5, z / 1e5, x / 1e5]
  const position = new Float32Array(boxPositions({ at: turn(at), size: turn(size) }))
  const index = new Uint32Array(boxCorners)
  const data = Buffer.concat([bytes(position), bytes(index)])
  const file = `${stem}.bin`
  const asset = packAsset(
    stem,
    data,
    { attributes: { POSITION: 0 }, indices: 1, material: 0 },
    {
      materials: [{ pbrMetallicRoughness: { baseColorTexture: { index: 0 } } }],
      textures: [{ extensions: { KHR_texture_basisu: { source: 0 } } }],
      images: [{ uri: 'missing.ktx2' }],
      extensionsRequired: ['KHR_texture_basisu'],
      buffers: [{ byteLength: data.length, uri: encodeURIComponent(file) }],
      accessors: [
        { bufferView: 0, componentType: 5126, count: position.length / 3, type: 'VEC3' },
        { bufferView: 1, componentType: 5125, count: index.length, type: 'SCALAR' }
      ],
      bufferViews: [
        { buffer: 0, byteOffset: 0, byteLength: position.byteLength },
        { buffer: 0, byteOffset: position.byteLength, byteLength: index.byteLength }
      ]
    }
  )
  return { ...asset, [`${stem}/zb/${file}`]: data }
}

/** Creates a point cloud in metres, with a single colour. */
export function packCloud(stem: string, points: Triple[], colour: Triple): Files {
  return {
    ...packList(stem, [{ model: 'points' }]),
    [`${stem}/zb/points.zb`]: zipSync({
      'points.pos': bytes(new Float32Array(points.flat())),
      'points.color': new Uint8Array(points.flatMap(() => colour))
    })
  }
}
