import { Color, DoubleSide, Mesh, MeshBasicMaterial } from 'three'
import { extend } from './commands'
import type { ElementMesh } from './elements-mesh'
import { rgba } from './elements-table'
import type { Engine } from './engine'
import { createTriangles } from './triangles'
import { disposeObject } from './viewer'

type Channels = [red: number, green: number, blue: number, alpha: number]

declare module './commands' {
  /** Elements are passed as their keys, joined by "#". `others` inverts the selection. Colours range from 0 to 255, opacity from 0 to 1. */
  interface Commands {
    SetElementColor(keys: string, red: number, green: number, blue: number, others?: boolean): void
    SetElementAlpha(keys: string, alpha: number, others?: boolean): void
    SetElementVisible(keys: string, visible: boolean, others?: boolean): void
    /** Hides elements until the next filter; showing or resetting elements doesn't change that. Without keys, the filter is removed. */
    FilterElements(keys: string, others?: boolean): void
    /** Changes the elements' own colour, which `ResetAllElement` doesn't reset. */
    SetElementPrimitiveColor(keys: string, red: number, green: number, blue: number, alpha: number): void
    SetElementPrimitiveAlpha(keys: string, alpha: number): void
    /** Returns the own colour of each element, in the format of `SetElementPrimitiveColor`. */
    GetElementPrimitiveColor(keys: string): { key: string; colour: Channels }[]
    /** Restores the original colours from the package, for the given elements or, without keys, for all. */
    ResetElementPrimitiveColor(keys?: string): void
    /** Removes overlaid colours and opacities and shows hidden elements, of one model or of all. */
    ResetAllElement(tag?: string): void
    SetModelColor(tag: string, red: number, green: number, blue: number): void
    SetModelAlpha(tag: string, alpha: number): void
    SetModelVisible(tag: string, visible: boolean): void
    SetModelWireFrame(tag: string): void
    SetModelNomal(tag: string): void
    /** Renders a translucent copy of the elements on top of everything else. */
    HighLightElement(keys: string, red: number, green: number, blue: number): void
    ClearHighLight(): void
  }
}

/** Splits a packed colour into channels for pages. */
const channels = (colour: number): Channels => [colour & 255, (colour >> 8) & 255, (colour >> 16) & 255, (colour >>> 24) / 255]

type Change = (mesh: ElementMesh, ordinal: number) => void

/** Converts an opacity from 0 to 1 into a byte. */
const byte = (alpha: number): number => Math.trunc(alpha * 255 + 1e-6)

const paint =
  (colour: number): Change =>
  ({ table }, ordinal) => {
    table.paint[ordinal] = colour
  }
const fade =
  (alpha: number): Change =>
  ({ table }, ordinal) => {
    table.paint[ordinal] = ((table.paint[ordinal] as number) & 0xffffff) | (byte(alpha) << 24)
  }
const show =
  (visible: boolean): Change =>
  ({ table }, ordinal) => {
    table.hidden[ordinal] = visible ? 0 : 1
  }

/** Elements that are rendered on top of everything else, with the colour of their copy. */
type Highlight = [keys: string, color: Color]

export function installAppearance({ commands, models, root, highlights }: Engine): void {
  function change(elements: Iterable<[ElementMesh, Iterable<number>]>, write: Change): void {
    for (const [mesh, ordinals] of elements) {
      for (const ordinal of ordinals) write(mesh, ordinal)
      mesh.refresh(ordinals)
    }
    commands.ShowProcess()
  }
  const whole = (tag?: string) => models.meshes(tag).map((mesh): [ElementMesh, number[]] => [mesh, [...mesh.source.ids.keys()]])

  function wire(tag: string, wireframe: boolean): void {
    if (!models.find(tag)) return
    // Picking still uses solid elements, since a finger can't hit a line.
    for (const { shading } of models.meshes(tag))
      for (const material of [shading.solid, shading.glass]) if (material) material.wireframe = wireframe
    for (const model of root.children) {
      if (model.name === `KV_${tag}`) model.traverse(part => part instanceof Mesh && Object.assign(part.material, { wireframe }))
    }
    commands.ShowProcess()
  }

  const highlighted: Highlight[] = []
  const look = { transparent: true, opacity: 0.3, side: DoubleSide, depthTest: false, depthWrite: false }

  function addCopy([keys, color]: Highlight): void {
    const copy = createTriangles(commands.GetMeshById(keys), new MeshBasicMaterial({ ...look, color }))
    copy.renderOrder = 190
    highlights.add(copy)
  }
  const removeCopies = (): void => [...highlights.children].forEach(disposeObject)
  const renewCopies = (): void => {
    removeCopies()
    highlighted.forEach(addCopy)
  }
  models.addEventListener('moved', renewCopies)
  models.addEventListener('removed', renewCopies)

  extend(commands, {
    SetElementColor: (keys, red, green, blue, others) => change(models.select(keys, others), paint(rgba(red, green, blue))),
    SetElementAlpha: (keys, alpha, others) => change(models.select(keys, others), fade(alpha)),
    SetElementVisible: (keys, visible, others) => change(models.select(keys, others), show(visible)),
    FilterElements(keys, others) {
      const left = models.select(keys, others)
      for (const mesh of models.meshes()) {
        mesh.table.filter(left.get(mesh))
        mesh.chooseMaterials()
      }
      commands.ShowProcess()
    },
    SetElementPrimitiveColor: (keys, red, green, blue, alpha) =>
      change(models.select(keys), (mesh, ordinal) => mesh.recolour(ordinal, () => rgba(red, green, blue, byte(alpha)))),
    SetElementPrimitiveAlpha: (keys, alpha) =>
      change(models.select(keys), (mesh, ordinal) => mesh.recolour(ordinal, colour => ((colour & 0xffffff) | (byte(alpha) << 24)) >>> 0)),
    GetElementPrimitiveColor: keys =>
      [...models.select(keys)].flatMap(([mesh, ordinals]) =>
        Array.from(ordinals, ordinal => ({ key: mesh.key(ordinal), colour: channels(mesh.source.colour(ordinal)) }))
      ),
    ResetElementPrimitiveColor: keys =>
      change(keys === undefined ? whole() : models.select(keys), (mesh, ordinal) => mesh.restore(ordinal)),

    SetModelColor: (tag, red, green, blue) =>
      // Instances keep their opacity here, other elements don't.
      change(whole(tag), (mesh, ordinal) => {
        const alpha = mesh.source.copies ? (mesh.table.paint[ordinal] as number) >>> 24 : 255
        mesh.table.paint[ordinal] = rgba(red, green, blue, alpha)
      }),
    SetModelAlpha: (tag, alpha) => change(whole(tag), fade(alpha)),
    SetModelVisible: (tag, visible) => change(whole(tag), show(visible)),

    ResetAllElement(tag) {
      for (const mesh of models.meshes(tag)) if (mesh.table.reset()) mesh.chooseMaterials()
      commands.ShowProcess()
    },

    SetModelWireFrame: tag => wire(tag, true),
    SetModelNomal: tag => wire(tag, false),

    HighLightElement(keys, red, green, blue) {
      const added: Highlight = [keys, new Color(red / 255, green / 255, blue / 255)]
      highlighted.push(added)
      addCopy(added)
      commands.ShowProcess()
    },
    ClearHighLight() {
      highlighted.length = 0
      removeCopies()
      commands.ShowProcess()
    }
  })
}
