/** Waits until the image can be drawn. Requests it again if it failed to load, for example because the phone was offline. */
async function decode(image: HTMLImageElement): Promise<void> {
  const { complete, naturalWidth, src } = image
  if (complete && !naturalWidth) image.src = src
  await image.decode()
}

/**
 * Renders an element of the page as a picture. Supports what panels consist of: plain backgrounds, images and text. Rejects if an image
 * can't be loaded.
 */
export async function drawElement(element: HTMLElement, scale: number): Promise<File> {
  await Promise.all([...element.querySelectorAll('img')].map(decode))
  const { left, top, width, height } = element.getBoundingClientRect()
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This web view has no canvas')
  context.scale(scale, scale)
  context.translate(-left, -top)

  const nodes = document.createTreeWalker(element)
  for (let node: Node | null = element; node; node = nodes.nextNode()) {
    if (node instanceof HTMLElement) drawBox(context, node)
    else if (node instanceof Text) drawText(context, node)
  }
  const blob = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', 1))
  if (!blob) throw new Error('The canvas gives no picture')
  return new File([blob], 'water.jpg', { type: blob.type })
}

function drawBox(context: CanvasRenderingContext2D, element: HTMLElement): void {
  const { left, top, width, height } = element.getBoundingClientRect()
  const { backgroundColor, borderRadius } = getComputedStyle(element)
  context.fillStyle = backgroundColor
  context.beginPath()
  addRoundRect(context, left, top, width, height, Number.parseFloat(borderRadius) || 0)
  context.fill()
  if (element instanceof HTMLImageElement) context.drawImage(element, left, top, width, height)
}

/** Adds a rectangle with round corners to the path. iOS 15 has no `roundRect`. */
function addRoundRect(context: CanvasRenderingContext2D, left: number, top: number, width: number, height: number, radius: number): void {
  const right = left + width
  const bottom = top + height
  const corner = Math.min(radius, width / 2, height / 2)
  context.moveTo(left + corner, top)
  context.arcTo(right, top, right, bottom, corner)
  context.arcTo(right, bottom, left, bottom, corner)
  context.arcTo(left, bottom, left, top, corner)
  context.arcTo(left, top, right, top, corner)
}

/** Draws each character at its position in the page, so that lines wrap in the same places. */
function drawText(context: CanvasRenderingContext2D, text: Text): void {
  if (!text.parentElement) return
  const { color, fontWeight, fontSize, fontFamily } = getComputedStyle(text.parentElement)
  context.fillStyle = color
  context.font = `${fontWeight} ${fontSize} ${fontFamily}`
  const range = document.createRange()
  let end = 0
  for (const character of text.data) {
    range.setStart(text, end)
    end += character.length
    range.setEnd(text, end)
    const { left, top } = range.getBoundingClientRect()
    context.fillText(character, left, top + context.measureText(character).fontBoundingBoxAscent)
  }
}
