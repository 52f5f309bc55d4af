/** The faces that every sheet is set in. */
const FACES = ['400 10pt "Noto Sans Arabic"', '700 10pt "Noto Sans Arabic"']
/** Makes both the Latin and the Arabic part of a face load. */
const PROBE = 'Aé0 عربي'
/** The host's hidden window paints, but a frame that never comes must not stop the job. */
const FRAME_LIMIT_MS = 250

/** Answers once the sheet stands as it will be printed, and whether in its own typeface. */
export async function whenDrawn(): Promise<{ fontsReady: boolean }> {
  const fontsReady = await facesLoaded()
  await Promise.all(Array.from(document.images, (image) => image.decode().catch(() => {})))
  await nextFrame()
  await nextFrame()
  return { fontsReady }
}

async function facesLoaded(): Promise<boolean> {
  try {
    const loaded = await Promise.all(FACES.map((face) => document.fonts.load(face, PROBE)))
    await document.fonts.ready
    // A face that was never declared counts as ready for the browser, but nothing was loaded.
    return (
      loaded.every((parts) => parts.length > 0) &&
      FACES.every((face) => document.fonts.check(face, PROBE))
    )
  } catch {
    return false
  }
}

export const nextFrame = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => resolve())
    setTimeout(resolve, FRAME_LIMIT_MS)
  })
