/** A panorama of 360 degrees, which the user turns by dragging. */
const view = document.documentElement
const picture = new URL(new URLSearchParams(location.search).get('url') ?? '', location.href)
// Only files of this server are shown.
if (picture.href.startsWith(`${location.origin}/api/File/`)) view.style.backgroundImage = `url("${picture.href}")`

let [x, y] = [0, 50]
addEventListener('pointermove', ({ buttons, movementX, movementY }) => {
  if (!buttons) return
  x += movementX
  y = Math.min(100, Math.max(0, y - movementY / 3))
  view.style.backgroundPosition = `${x}px ${y}%`
})
