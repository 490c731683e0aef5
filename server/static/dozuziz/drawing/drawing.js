/** One finger moves the drawing, two fingers or the wheel also change its scale. */
const sheet = document.querySelector('svg')
const { x, y, width, height } = sheet.viewBox.baseVal
const fingers = new Map()

/** Returns the position in the drawing for a position in the window. */
const onPaper = place => new DOMPoint(place.x, place.y).matrixTransform(sheet.getScreenCTM().inverse())

/** Changes the scale, and moves the drawing so that this point of it appears at this place in the window. */
function show(point, place, scale) {
  const box = sheet.viewBox.baseVal
  const factor = Math.min(Math.max(scale, width / 20 / box.width), (2 * width) / box.width)
  box.width *= factor
  box.height *= factor
  const now = onPaper(place)
  box.x += point.x - now.x
  box.y += point.y - now.y
}

function grip() {
  const [a, b = a] = fingers.values()
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, span: Math.hypot(a.x - b.x, a.y - b.y) }
}

sheet.addEventListener('pointerdown', event => {
  sheet.setPointerCapture(event.pointerId)
  fingers.set(event.pointerId, { x: event.clientX, y: event.clientY })
})
sheet.addEventListener('pointermove', event => {
  if (!fingers.has(event.pointerId)) return
  const before = grip()
  const point = onPaper(before)
  fingers.set(event.pointerId, { x: event.clientX, y: event.clientY })
  const now = grip()
  show(point, now, before.span && now.span ? before.span / now.span : 1)
})
for (const end of ['pointerup', 'pointercancel']) sheet.addEventListener(end, event => fingers.delete(event.pointerId))
sheet.addEventListener('wheel', event => show(onPaper(event), event, event.deltaY > 0 ? 1.1 : 1 / 1.1))
sheet.addEventListener('dblclick', () => Object.assign(sheet.viewBox.baseVal, { x, y, width, height }))

/** The places that were tapped, on the paper. */
const points = []
sheet.addEventListener('click', event => {
  const { x, y } = onPaper(event)
  points.push({ x: Math.round(x), y: Math.round(y) })
})

function drawCircle({ x, y }, radius, colour) {
  const circle = document.createElementNS(sheet.namespaceURI, 'circle')
  const looks = { cx: x, cy: y, r: radius, style: `fill:none;stroke:${colour};stroke-width:3` }
  for (const [name, value] of Object.entries(looks)) circle.setAttribute(name, value)
  sheet.append(circle)
}

/** The functions and values that the embedding pages use. */
const drawing = new URLSearchParams(location.search)
Object.assign(window, {
  relationData: [],
  relationlistShow: false,
  getAllPoint: () => points,
  GetCadRelation: () => ({ ID: drawing.get('ID'), Name: drawing.get('CadName'), position: points.at(-1) }),
  drawCircle,
  setCameraPosition(target, _position, zoom) {
    const box = sheet.viewBox.baseVal
    Object.assign(box, { width: width / zoom, height: height / zoom })
    Object.assign(box, { x: target.x - box.width / 2, y: target.y - box.height / 2 })
  },
  showAllRalation(relation) {
    for (const { Data } of relation) drawCircle(Data.position, 1500, '#ff6600')
  }
})
