import { type IUniform, RepeatWrapping, type Texture, TextureLoader } from 'three'
import { addressIn } from './package'
import type { Images } from './shaders'

/** As many as every graphics chip can show on one mesh. */
const MOST = 16

/** Images of a package, each fetched once however many meshes show it. `arrived` hears of each, to have it drawn. */
export function createImages(folder: string, arrived: () => void) {
  const loader = new TextureLoader()
  const known = new Map<string, { texture: Texture; waiting: (() => void)[]; isLoaded: boolean }>()

  function fetchImage(address: string) {
    const waiting: (() => void)[] = []
    const image = {
      waiting,
      isLoaded: false,
      texture: loader.load(address, () => {
        image.isLoaded = true
        for (const show of waiting) show()
        arrived()
      })
    }
    image.texture.wrapS = image.texture.wrapT = RepeatWrapping
    known.set(address, image)
    return image
  }

  return {
    /** The first name of a list stands for "no image". A list with more images than a mesh can show shows none. */
    of([, ...names]: string[]): Images {
      const bits: IUniform<number> = { value: 0 }
      if (!names[0] || names.length > MOST) return { textures: [], arrived: bits }
      const textures = names.map((name, n) => {
        const address = addressIn(folder, name)
        const image = known.get(address) ?? fetchImage(address)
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
      for (const { texture } of known.values()) texture.dispose()
    }
  }
}
