/** Pictures and texts of the page in other forms. */

function draw(source: HTMLVideoElement | HTMLImageElement, width: number, height: number): string {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')?.drawImage(source, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL()
}
/** The current picture of a video, a little smaller. */
export function getDataURL(id: string): string {
  const video = document.getElementById(id)
  return video instanceof HTMLVideoElement ? draw(video, video.videoWidth * 0.8, video.videoHeight * 0.8) : ''
}
/** A picture in the size in which the page shows it. */
export const getBase64Image = (picture: HTMLImageElement): string => draw(picture, picture.width, picture.height)

export function dataURLtoBlob(url: string): Blob {
  const [, type, data] = /^data:([^;,]*);base64,(.*)$/s.exec(url) ?? []
  if (data === undefined) throw new TypeError('No data URL')
  return new Blob([Uint8Array.from(atob(data), letter => letter.charCodeAt(0))], { type })
}
export { dataURLtoBlob as convertBase64UrlToBlob }
export const blobToFile = (data: Blob, name: string): File => new File([data], name, { type: data.type })

/** A text in letters that travel anywhere, and back. */
export const encode = (text: string): string => btoa(encodeURI(text))
export const decode = (code: string): string => decodeURI(atob(code))
