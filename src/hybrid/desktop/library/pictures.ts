/** Converts images and texts to other formats. */

function draw(source: HTMLVideoElement | HTMLImageElement, width: number, height: number): string {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')?.drawImage(source, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL()
}
/** Returns the current frame of a video as a data URL, by the element's ID. */
export function getDataURL(id: string): string {
  const video = document.getElementById(id)
  return video instanceof HTMLVideoElement ? draw(video, video.videoWidth * 0.8, video.videoHeight * 0.8) : ''
}
/** Returns a picture of the page as a data URL, in the size in which it is shown. */
export const getBase64Image = (picture: HTMLImageElement): string => draw(picture, picture.width, picture.height)

/** Converts a data URL to a blob. */
export function dataURLtoBlob(url: string): Blob {
  const [, type, data] = /^data:([^;,]*)[^,]*;base64,(.*)$/s.exec(url) ?? []
  if (data === undefined) throw new TypeError('No data URL')
  return new Blob([Uint8Array.from(atob(data), letter => letter.charCodeAt(0))], { type })
}
export { dataURLtoBlob as convertBase64UrlToBlob }
/** Converts a blob to a file. */
export const blobToFile = (data: Blob, name: string): File => new File([data], name, { type: data.type })

/** Encodes a text as Base64. */
export const encode = (text: string): string => btoa(encodeURI(text))
/** Decodes a text of `encode`. */
export const decode = (code: string): string => decodeURI(atob(code))
