import { type Box3, BoxGeometry, DoubleSide, EdgesGeometry, GLSL3, Mesh, ShaderMaterial } from 'three'
import { LineSegmentsGeometry } from 'three/addons/lines/LineSegmentsGeometry.js'
import { linesOf } from './lines'

/** The translucent box around a section. Its faces are numbered from 1: left, right, front, back, top, bottom. */
interface SectionBox {
  node: Mesh
  fit(box: Box3): void
}

/** `chosen` returns the highlighted face, or 0. */
export function createSectionBox(chosen: () => number): SectionBox {
  // Rotated to get this order of faces.
  const cube = new BoxGeometry().rotateZ(Math.PI)
  const marked = {
    get value() {
      return chosen()
    }
  }
  const material = new ShaderMaterial({
    glslVersion: GLSL3,
    transparent: true,
    depthWrite: false,
    side: DoubleSide,
    // The faces are so close to the model that depth precision wouldn't suffice from a distance.
    polygonOffset: true,
    polygonOffsetFactor: -2,
    polygonOffsetUnits: -64,
    uniforms: { marked },
    vertexShader: /* glsl */ `
      uniform int marked;
      flat out vec3 colour;
      void main() {
        colour = gl_VertexID / 4 + 1 == marked ? vec3(50., 211., 166.) / 255. : vec3(1.);
        gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.);
      }`,
    fragmentShader: /* glsl */ `
      flat in vec3 colour;
      out vec4 pixel;
      void main() {
        pixel = vec4(colour, .2);
      }`
  })
  const node = new Mesh(cube, material)
  const edges = linesOf(new LineSegmentsGeometry().fromEdgesGeometry(new EdgesGeometry(cube)), 0xffff00, { clipping: false })
  node.name = 'clipbox'
  edges.name = 'clipline'
  node.renderOrder = 100
  edges.renderOrder = 101
  node.visible = false
  node.add(edges)

  return {
    node,
    fit(box) {
      box.getCenter(node.position)
      node.scale.subVectors(box.max, box.min)
    }
  }
}
