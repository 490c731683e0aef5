import { strFromU8 } from 'fflate'
import type { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js'

/** Returns the JSON of a binary or plain asset as text. */
function readHeader(asset: Uint8Array): string {
  const isBinary = strFromU8(asset.subarray(0, 4)) === 'glTF'
  const { buffer, byteOffset, byteLength } = asset
  return strFromU8(isBinary ? asset.subarray(20, 20 + new DataView(buffer, byteOffset, byteLength).getUint32(12, true)) : asset)
}

/**
 * Adds the decoders that an asset with compressed geometry needs. Most assets need none, so they are loaded on demand. Returns a function
 * that releases them.
 */
export async function addDecoders(loader: GLTFLoader, asset: Uint8Array): Promise<() => void> {
  const header = readHeader(asset)
  if (header.includes('_meshopt_compression"')) {
    const { MeshoptDecoder } = await import('three/addons/libs/meshopt_decoder.module.js')
    loader.setMeshoptDecoder(MeshoptDecoder)
  }
  if (!header.includes('"KHR_draco_mesh_compression"')) return () => {}
  const { DRACOLoader, DRACO_GLTF_CONFIG } = await import('three/addons/loaders/DRACOLoader.js')
  const draco = new DRACOLoader().setDecoderPath(DRACO_GLTF_CONFIG)
  loader.setDRACOLoader(draco)
  return () => draco.dispose()
}
