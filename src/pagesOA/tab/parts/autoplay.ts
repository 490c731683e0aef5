/** Milliseconds until a carousel moves on. 0 if the user prefers reduced motion. */
export const autoplay = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 4000
