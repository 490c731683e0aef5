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

/** The materials of one mesh of elements. They share their uniforms, so that a change holds for all. */
export interface Shading {
  /** Draws the opaque elements. A mesh with images has none, since an image may be translucent anywhere. */
  solid?: ShaderMaterial
  /** Draws the translucent elements over them. */
  glass: ShaderMaterial
  /** Draws codes in place of colours, for picking. */
  codes: ShaderMaterial
  /** The part of the world that a section leaves. */
  section?: Box3
}

/** Images of a mesh by their number less one, with a bit for each that has arrived: until then its faces show their plain colour. */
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
      // Blending opaque pixels would change nothing and cost time.
      blending: glass ? NormalBlending : NoBlending
    })
    made.uniforms = { ...shared, glass: { value: glass } }
    return made
  }
  return { ...(!images && { solid: material(false) }), glass: material(true), codes: material(false, { CODES: '' }) }
}

export const materialsOf = ({ solid, glass, codes }: Shading): ShaderMaterial[] => (solid ? [solid, glass, codes] : [glass, codes])

/** Has the shaders of plain elements translated before the first of them arrives, and keeps them when a model goes. */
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

/** Code for moved elements and for sections would cost each vertex or pixel, so it is compiled in only while it is used. */
function define(shading: Shading, name: string, on: boolean): void {
  for (const material of materialsOf(shading)) {
    if (name in material.defines === on) continue
    if (on) material.defines[name] = ''
    else delete material.defines[name]
    material.needsUpdate = true
  }
}

/** What a pick reads back where the mesh lies: its package from 1, then its number in two bytes. */
export const shadeCode = (shading: Shading, slot: number, number: number): void =>
  set(shading, 'meshCode', new Vector3(slot + 1, number >> 8, number & 255).divideScalar(255))

/** Lets elements stand where their table has moved them. */
export function shadeMoved(shading: Shading, { places }: ElementTable): void {
  set(shading, 'places', places ?? null)
  define(shading, 'MOVED', !!places)
}

/** Cuts away what lies outside a box of the world, or draws it grey; without a box everything shows. Images are always cut. */
export function shadeSection(shading: Shading, box: Box3 | undefined, grey = false): void {
  shading.section = box
  if (box) set(shading, 'sectionReach', box.max.clone().sub(box.min).divideScalar(2))
  set(shading, 'sectionGrey', grey && !!shading.solid)
  define(shading, 'SECTION', !!box)
}

/** Tells the shader where a mesh stands in its section. To be called for each picture: the mesh may have moved. */
export function aimSection({ section, glass }: Shading, { matrixWorld }: Object3D): void {
  if (!section) return
  const middle = section.min.clone().add(section.max).divideScalar(-2)
  ;(glass.uniforms.intoSection as IUniform<Matrix4>).value.makeTranslation(middle).multiply(matrixWorld)
}

/** Reads as nothing in a pick, and is cut by the renderer's own planes like the library's other materials. */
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

/** Light grey, lighter or darker by where a face looks, so that its edges show. For what has no elements and no shades of its own. */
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
        // In the world, also where the model is stretched.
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
