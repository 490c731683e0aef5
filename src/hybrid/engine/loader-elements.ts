import { Box3 } from 'three'
import { createEntry } from './elements-entry'
import { ElementMesh } from './elements-mesh'
import type { Engine } from './engine'
import type { Load } from './loader'
import { createCopyMeshes } from './loader-copies'
import { addressIn } from './package'
import type { Package } from './registry'
import { createImages } from './textures'

/** The render order of entry types. Glass is rendered last, so that the elements behind it are visible. */
const orders: Record<string, number> = { 99: 1, 101: 2 }

/** Loads a package of elements: its mesh containers sequentially, then the instances of its templates. */
export async function loadElements(engine: Engine, { tag, folder, read, arrived }: Load, owner: Package): Promise<void> {
  const { models, commands, frame } = engine
  const { entries } = owner
  const textured = !!entries[0]?.textures
  const images = createImages(folder, frame.request)
  owner.undo.push(images.dispose)
  const shown = entries.map(({ textures }) => (textured ? images.of(textures ?? []) : undefined))

  for (const [number, { model, type }] of entries.entries()) {
    const data = await read(textured ? 'texturedMesh' : 'mesh', addressIn(folder, `zb/${model}.zb`), model)
    const mesh = new ElementMesh(`${tag}_${model}`, createEntry(data), shown[number])
    mesh.node.renderOrder = orders[type] ?? 0
    models.put(owner, number, mesh)
    commands.OnLoadModelProcess((number + 1) / entries.length, tag)
    arrived(number, new Box3().setFromObject(mesh.node))
  }

  for (const [number, mesh] of createCopyMeshes(owner, shown)) models.put(owner, number, mesh)
  // Compile the picking shader now, so that the first tap doesn't have to wait for it.
  engine.picker.at({ x: 0, y: 0 })
}
