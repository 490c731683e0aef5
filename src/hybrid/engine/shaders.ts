import {
  type Box3,
  BufferGeometry,
  DoubleSide,
  FrontSide,
  GLSL3,
  type IUniform,
  Matrix4,
  Mesh,
  NoBlending,
  NormalBlending,
  type Object3D,
  ShaderMaterial,
  type Texture,
  Vector3
} from 'three'
import { ElementTable } from './elements-table'
import type { Engine } from './engine'
import { fragmentShader, vertexShader } from './shaders-source'

/** The materials of a mesh with elements. They share their uniforms, so a change applies to all of them. */
export interface Shading {
  /** Renders the opaque elements. Textured meshes don't have this material, since an image may be translucent anywhere. */
  solid?: ShaderMaterial
  /** Renders the translucent elements after them. */
  glass: ShaderMaterial
  /** Renders picking codes instead of colours. */
  codes: ShaderMaterial
  /** The part of the world inside the section. */
  section?: Box3
}

/** The images of a mesh, from number 1, and a bit for each that is loaded. Until then, its faces show their plain colour. */
export interface Images {
  textures: Texture[]
  arrived: IUniform<number>
}

export function createShading(table: ElementTable, variant: { instanced?: boolean; copies?: boolean; images?: Images } = {}): Shading {
  const { instanced, copies, images } = variant
  const shared: Record<string, IUniform> = {
    looks: { value: table.looks },
    places: { value: null },
    meshCode: { value: new Vector3() },
    sectionReach: { value: new Vector3() },
    intoSection: { value: new Matrix4() },
    sectionGrey: { value: false }
  }
  const count = images?.textures.length ?? 0
  if (images && count) Object.assign(shared, { images: { value: images.textures }, arrived: images.arrived })

  const material = (glass: boolean, defines: Record<string, string> = {}): ShaderMaterial => {
    const made = new ShaderMaterial({
      glslVersion: GLSL3,
      defines: { ...defines, ...(instanced && { COPIES: '' }), ...(images && { IMAGES: '' }) },
      vertexShader,
      fragmentShader: fragmentShader(count),
      side: copies || images ? DoubleSide : FrontSide,
      transparent: glass,
      // Blending opaque pixels would have no effect and take time.
      blending: glass ? NormalBlending : NoBlending
    })
    made.uniforms = { ...shared, glass: { value: glass } }
    return made
  }
  return { ...(!images && { solid: material(false) }), glass: material(true), codes: material(false, { CODES: '' }) }
}

export const materialsOf = ({ solid, glass, codes }: Shading): ShaderMaterial[] => (solid ? [solid, glass, codes] : [glass, codes])

/** Compiles the shaders before the first elements are loaded, and keeps them when a model is removed. */
export function warmShaders({ renderer, camera, scene, models }: Engine): void {
  const { solid, glass, codes } = createShading(new ElementTable(0))
  const triangle = new BufferGeometry().setFromPoints([new Vector3(), new Vector3(), new Vector3()])
  renderer.compile(new Mesh(triangle, solid), camera, scene)
  renderer.compile(new Mesh(triangle, glass), camera, scene)
  renderer.compile(new Mesh(triangle, codes), camera, models.codes)
}

const set = (shading: Shading, uniform: string, value: unknown): void => {
  for (const material of materialsOf(shading)) Object.assign(material.uniforms[uniform] ?? {}, { value })
}

/**
 * Sets or removes a shader variant. Moved elements and sections cost time for each vertex or pixel, so their code is compiled only when it
 * is needed.
 */
function define(shading: Shading, name: string, on: boolean): void {
  for (const material of materialsOf(shading)) {
    if (name in material.defines === on) continue
    if (on) material.defines[name] = ''
    else delete material.defines[name]
    material.needsUpdate = true
  }
}

/** Sets the picking code of a mesh: the number of its package, starting at 1, and its own number in two bytes. */
export const shadeCode = (shading: Shading, slot: number, number: number): void =>
  set(shading, 'meshCode', new Vector3(slot + 1, number >> 8, number & 255).divideScalar(255))

/** Applies the moves in a table to its elements. */
export function shadeMoved(shading: Shading, { places }: ElementTable): void {
  set(shading, 'places', places ?? null)
  define(shading, 'MOVED', !!places)
}

/** Hides what is outside a box of the world, or renders it grey. Without a box, everything is visible. Images are always hidden outside. */
export function shadeSection(shading: Shading, box: Box3 | undefined, grey = false): void {
  shading.section = box
  if (box) set(shading, 'sectionReach', box.max.clone().sub(box.min).divideScalar(2))
  set(shading, 'sectionGrey', grey && !!shading.solid)
  define(shading, 'SECTION', !!box)
}

/** Updates a mesh's position relative to its section. Call this before each rendering, because the mesh may have moved. */
export function aimSection({ section, glass }: Shading, { matrixWorld }: Object3D): void {
  if (!section) return
  const middle = section.min.clone().add(section.max).divideScalar(-2)
  ;(glass.uniforms.intoSection as IUniform<Matrix4>).value.makeTranslation(middle).multiply(matrixWorld)
}

/**
 * A material for the picking scene without an element's code. The renderer's clipping planes apply to it, as to the library's own
 * materials.
 */
export const blank = new ShaderMaterial({
  glslVersion: GLSL3,
  side: DoubleSide,
  clipping: true,
  vertexShader: /* glsl */ `
    #include <clipping_planes_pars_vertex>
    void main() {
      #include <begin_vertex>
      #include <project_vertex>
      #include <clipping_planes_vertex>
    }`,
  fragmentShader: /* glsl */ `
    #include <clipping_planes_pars_fragment>
    layout(location = 0) out vec4 meshPixel;
    layout(location = 1) out vec4 elementPixel;
    void main() {
      #include <clipping_planes_fragment>
      meshPixel = elementPixel = vec4(0., 0., 0., 1.);
    }`
})

/** Creates a light grey material for meshes without elements. Its shade depends on the direction of a face, so that edges are visible. */
export const createPlaster = (): ShaderMaterial =>
  new ShaderMaterial({
    glslVersion: GLSL3,
    side: DoubleSide,
    clipping: true,
    vertexShader: /* glsl */ `
      #include <clipping_planes_pars_vertex>
      out vec3 facing;
      void main() {
        #include <begin_vertex>
        #include <project_vertex>
        #include <clipping_planes_vertex>
        // In world coordinates, even if the model is stretched.
        facing = (vec4(normalMatrix * normal, 0.) * viewMatrix).xyz;
      }`,
    fragmentShader: /* glsl */ `
      #include <clipping_planes_pars_fragment>
      in vec3 facing;
      out vec4 pixel;
      void main() {
        #include <clipping_planes_fragment>
        vec3 side = normalize(gl_FrontFacing ? facing : -facing);
        pixel = vec4(vec3(.93 * (.72 + dot(side, vec3(.12, -.06, .28)))), 1.);
      }`
  })
