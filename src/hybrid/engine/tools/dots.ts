import { BufferAttribute, BufferGeometry, GLSL3, Points, ShaderMaterial, type Vector3, type WebGLRenderer } from 'three'
import { countFrom, originOf } from '../origin'
import { overAll } from './lines'

/** Diameter of a dot in CSS pixels. With `ring`, a ring of this radius around a small dot. */
interface Look {
  size: number
  ring?: number
}

/** Creates orange dots with a white edge, which have the same size at every distance. */
export function createDots(points: Vector3[], { size, ring = 0 }: Look): Points<BufferGeometry, ShaderMaterial> {
  const material = new ShaderMaterial({
    ...overAll,
    glslVersion: GLSL3,
    uniforms: { size: { value: size }, ring: { value: ring }, ratio: { value: 1 } },
    vertexShader: /* glsl */ `
      uniform float size;
      uniform float ratio;
      void main() {
        gl_PointSize = size * ratio;
        gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.);
      }`,
    fragmentShader: /* glsl */ `
      uniform float size;
      uniform float ring;
      uniform float ratio;
      out vec4 pixel;
      void main() {
        float away = length(gl_PointCoord - .5) * size;
        float stroke = min(abs(away - ring), away);
        float wide = ring > 0. ? 2. : size / 2. - 2.;
        vec2 cover = clamp((vec2(wide, wide + 1.5) - stroke) * ratio + .5, 0., 1.);
        pixel = vec4(mix(vec3(1.), vec3(1., .6, 0.), cover.x), cover.y);
      }`
  })
  const coordinates = points.flatMap(point => point.toArray())
  const origin = originOf(coordinates)
  const geometry = new BufferGeometry().setAttribute('position', new BufferAttribute(countFrom(origin, coordinates), 3))
  const dots = new Points(geometry, material)
  dots.position.set(...origin)
  dots.onBeforeRender = (renderer: WebGLRenderer) => {
    material.uniforms.ratio = { value: renderer.getPixelRatio() }
  }
  // A dot may be visible although its point is outside the view.
  dots.frustumCulled = false
  dots.renderOrder = 10
  return dots
}
