/** Compressed glTF models of one triangle, from (1, 2, 3) to (5, 7, 9) metres. Its corners were written by the encoder of each format. */

import type { Files } from '../../scripts/models-pack'
import { packAsset } from '../../scripts/models-plain'

const draco = Buffer.from(
  'RFJBQ08CAgEBAAAAAwEAAQAAAQf/AREB/wAAAQAJAwAAAgEBAQARO1UVrSoD+2+BAAAAAKuqVdUAAADAqkoAgFUVAAAAAP//AAAK16M8j8L1PArXIzyQwnU9EA==',
  'base64'
)
const meshopt = Buffer.from(
  'oAEMAAAAPgEMAAAA9QEMAAAAJwEIAAAAAQwAAAC6AQwAAADhAQwAAAB5AQgAAAABMAAAAHkBMAAAABUBMAAAAFIBIAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAACtejPI/C9TwK1yM8',
  'base64'
)
/**
 * In glTF 5126 means 32-bit floats, so a corner of three takes 12 bytes.
 */
const corners = { componentType: 5126, count: 3, type: 'VEC3' }
/**
 * An extension listed as required has to be supported by the loader, or the file can't be loaded.
 */
const requires = (name: string) => ({ extensionsUsed: [name], extensionsRequired: [name] })

/**
 * The accessors name no buffer view, because their data comes out of the Draco block. POSITION
 * appears twice: first as the index of an accessor, then as the id of an attribute inside the
 * block.
 */
export const packDraco = (stem: string): Files =>
  packAsset(
    stem,
    draco,
    { attributes: { POSITION: 0 }, indices: 1, extensions: { KHR_draco_mesh_compression: { bufferView: 0, attributes: { POSITION: 0 } } } },
    {
      ...requires('KHR_draco_mesh_compression'),
      accessors: [corners, { componentType: 5125, count: 3, type: 'SCALAR' }],
      bufferViews: [{ buffer: 0, byteLength: draco.length }]
    }
  )

export function packMeshopt(stem: string): Files {
  // The length here is that of the compressed bytes. The buffer view below describes the decoded
  // ones: 3 corners × 12 bytes = 36.
  const layout = { buffer: 0, byteLength: meshopt.length, byteStride: 12, count: 3, mode: 'ATTRIBUTES' }
  return packAsset(
    stem,
    meshopt,
    { attributes: { POSITION: 0 } },
    {
      ...requires('EXT_meshopt_compression'),
      accessors: [{ ...corners, bufferView: 0 }],
      bufferViews: [{ buffer: 0, byteLength: 36, byteStride: 12, extensions: { EXT_meshopt_compression: layout } }]
    }
  )
}
