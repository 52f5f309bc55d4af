import { LOGO_BASE64_MAX } from '../../../../../shared/types/limits.ts'

export const LOGO_TYPES = ['image/png', 'image/jpeg', 'image/webp']
export const LOGO_FILE_BYTES_MAX = 5_000_000
/** Of the longer side, in pixels, from the best drawing to the lightest. */
const LOGO_SIDES = [1000, 700, 500, 350]

export type LogoProblem = 'tooLarge' | 'notImage' | 'unreadable'
export type DrawnLogo = { png: string } | { problem: LogoProblem }

/**
 * The image drawn anew as a PNG, in base64. Only its pixels go on: where and when a photo was taken
 * stays in its file.
 */
export async function drawLogo(file: File): Promise<DrawnLogo> {
  if (file.size > LOGO_FILE_BYTES_MAX) return { problem: 'tooLarge' }
  if (!LOGO_TYPES.includes(file.type)) return { problem: 'notImage' }
  // The pages' content policy lets no image in by another way.
  const image = await createImageBitmap(file).catch(() => null)
  if (!image) return { problem: 'notImage' }
  try {
    for (const side of LOGO_SIDES) {
      const png = await readAsBase64(await drawn(image, side))
      if (png.length <= LOGO_BASE64_MAX) return { png }
    }
    return { problem: 'tooLarge' }
  } catch {
    return { problem: 'unreadable' }
  } finally {
    image.close()
  }
}

/** Never larger than the image itself. */
function drawn(image: ImageBitmap, side: number): Promise<Blob> {
  const scale = Math.min(1, side / Math.max(image.width, image.height))
  const [width, height] = [image.width, image.height].map((length) =>
    Math.max(1, Math.round(length * scale)),
  ) as [number, number]
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')!
  context.imageSmoothingQuality = 'high'
  context.drawImage(image, 0, 0, width, height)
  return canvas.convertToBlob({ type: 'image/png' })
}

const readAsBase64 = (blob: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve((reader.result as string).replace(/^[^,]*,/, ''))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
