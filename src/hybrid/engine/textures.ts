import { ImageLoader, type IUniform, RepeatWrapping, Texture } from 'three'
import { addressIn, decodePath, fetchFile } from './package'
import type { Images } from './shaders'

/** The number of textures for one mesh that every GPU supports. */
const MOST = 16

/** Returns the URL of an image, or `undefined` if its path leads out of the package, such as one on the exporter's own disk. */
function imageIn(folder: string, path: string): string | undefined {
  try {
    return addressIn(folder, decodePath(path))
  } catch {
    return undefined
  }
}

async function fetchImage(address: string, signal: AbortSignal): Promise<HTMLImageElement> {
  const url = URL.createObjectURL(new Blob([await fetchFile(address, signal)]))
  return new ImageLoader().loadAsync(url).finally(() => URL.revokeObjectURL(url))
}

interface Image {
  texture: Texture
  waiting: (() => void)[]
  isLoaded: boolean
}

/** Loads the images of a package, each once for all its meshes. `arrived` is called after each image, to render it. */
export function createImages(folder: string, arrived: () => void) {
  const disposal = new AbortController()
  const known = new Map<string, Image>()

  async function load(address: string, image: Image): Promise<void> {
    image.texture.image = await fetchImage(address, disposal.signal)
    if (disposal.signal.aborted) return
    image.texture.needsUpdate = true
    image.isLoaded = true
    for (const show of image.waiting) show()
    arrived()
  }
  function add(address: string): Image {
    const image: Image = { texture: new Texture(), waiting: [], isLoaded: false }
    image.texture.wrapS = image.texture.wrapT = RepeatWrapping
    known.set(address, image)
    // A missing image leaves the plain colour of the faces.
    load(address, image).catch(() => {})
    return image
  }

  return {
    /** The first name of the list stands for "no image". If there are more images than a mesh supports, none are used. */
    of([, ...names]: string[]): Images {
      const bits: IUniform<number> = { value: 0 }
      if (!names[0] || names.length > MOST) return { textures: [], arrived: bits }
      const textures = names.map((name, n) => {
        const address = imageIn(folder, name)
        // Like a missing image, it leaves the plain colour of the faces.
        if (!address) return new Texture()
        const image = known.get(address) ?? add(address)
        const show = (): void => {
          bits.value |= 1 << n
        }
        if (image.isLoaded) show()
        else image.waiting.push(show)
        return image.texture
      })
      return { textures, arrived: bits }
    },
    dispose() {
      disposal.abort()
      for (const { texture } of known.values()) texture.dispose()
    }
  }
}
