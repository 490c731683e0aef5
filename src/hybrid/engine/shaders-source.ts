/**
 * The shader for all elements. Its variants:
 * COPIES  instances of one template instead of merged elements      IMAGES   textured
 * MOVED   some elements aren't at their original positions          SECTION  limited to a box of the world
 * CODES   renders the codes of mesh and element instead of colours, for picking
 */
export const vertexShader = /* glsl */ `
uniform lowp sampler2D looks;
uniform highp sampler2D places;
uniform bool glass;

in uint element;
in vec4 colour;

#ifdef COPIES
  in vec3 offset;
  in vec4 ownColour;
  in vec4 eid;
#endif

#ifdef IMAGES
  in vec3 uvs;
  out vec3 image;
#endif

#ifdef SECTION
  /** From the mesh to the centre of the section. Far from the centre, its sides would be imprecise. */
  uniform mat4 intoSection;
  // Sampled inside the triangle: the centre of an edge pixel may lie outside, and would be clipped.
  centroid out vec3 away;
#endif

#ifdef CODES
  flat out vec4 code;
#else
  out vec4 shown;
  #ifdef SECTION
    out vec4 cut;
  #endif
#endif

void main() {
  #ifdef COPIES
    int ordinal = gl_InstanceID;
    vec3 place = position + offset;
  #else
    int ordinal = int(element & 0xffffffu);
    vec3 place = position;
  #endif
  ivec2 cell = ivec2(ordinal & 255, ordinal >> 8);
  vec4 look = texelFetch(looks, cell, 0);

  // Hidden, or rendered by the other material: move all corners to one point outside the view.
  gl_Position = vec4(2., 2., 2., 1.);
  if (look == vec4(0.)) return;
  #if !defined(CODES) && !defined(IMAGES)
    if (look.a < 1. != glass) return;
  #endif

  #ifdef MOVED
    place += texelFetch(places, cell, 0).xyz;
  #endif
  gl_Position = projectionMatrix * (modelViewMatrix * vec4(place, 1.));
  #ifdef SECTION
    away = (intoSection * vec4(place, 1.)).xyz;
  #endif

  #ifdef CODES
    #ifdef COPIES
      code = vec4(eid.rgb, 1.);
    #else
      code = vec4(255 - (ordinal >> 16), ordinal >> 8 & 255, ordinal & 255, 255) / 255.;
    #endif
  #else
    float light = float(element >> 24) / 255. + .1;
    vec4 own = colour;
    #ifdef COPIES
      if (ownColour.a > 0.) own = ownColour;
    #endif
    bool painted = any(lessThan(look.rgb, vec3(1.)));
    shown = painted ? look : vec4(own.rgb, own.a * look.a);
    shown.rgb *= light;

    // An opacity just below 1 only marks a translucent element that the user hasn't changed.
    bool changed = painted || look.a < .994;
    #ifdef IMAGES
      image = vec3(uvs.xy, changed ? 0. : uvs.z);
    #endif
    #ifdef SECTION
      cut = changed ? shown : vec4(vec3(.33 * light), 1.);
    #endif
  #endif
}
`

/**
 * Builds the source for a mesh with `images` textures, since the sampler array needs a constant
 * length. With 0, the declarations and lookups are left out, because GLSL allows no empty array,
 * and `pixel` keeps the colour from the vertex shader. `away` is measured from the centre of the
 * section and `sectionReach` is half its size: in a box 4000 wide, the reach is 2000, so an x of
 * -2500 is outside and 2000 still inside. `cut` is assigned after the images, so that it replaces
 * them outside the section. With CODES, one pass fills two targets, and greyed parts still write
 * their codes, as only `discard` drops them.
 */
export const fragmentShader = (images: number): string => /* glsl */ `
#ifdef SECTION
  uniform vec3 sectionReach;
  uniform bool sectionGrey;
  centroid in vec3 away;
#endif

#ifdef CODES
  uniform vec3 meshCode;
  flat in vec4 code;
  layout(location = 0) out vec4 meshPixel;
  layout(location = 1) out vec4 elementPixel;
#else
  in vec4 shown;
  out vec4 pixel;
  #ifdef SECTION
    in vec4 cut;
  #endif
  ${images ? `in vec3 image;\n  uniform sampler2D images[${images}];\n  uniform int arrived;` : ''}
#endif

void main() {
  #ifdef SECTION
    bool outside = any(greaterThan(abs(away), sectionReach));
    if (outside && !sectionGrey) discard;
  #endif

  #ifdef CODES
    meshPixel = vec4(meshCode, 1.);
    elementPixel = code;
  #else
    pixel = shown;
    ${images ? showImage(images) : ''}
    #ifdef SECTION
      if (outside) pixel = cut;
    #endif
  #endif
}
`

/** Images are rendered without shading. Their derivatives must be computed before any branch, or seams appear between images. */
const showImage = (images: number): string => `vec2 across = dFdx(image.xy), down = dFdy(image.xy);
${Array.from(
  { length: images },
  (_, n) =>
    `    if ((arrived & ${1 << n}) != 0 && abs(image.z - ${n + 1}.) < .01) pixel = textureGrad(images[${n}], image.xy, across, down);`
).join('\n')}`
