/** The id that an address names, or null for what can be none. */
export function idInAddress(text = ''): number | null {
  const id = /^[1-9]\d{0,15}$/.test(text) ? Number(text) : 0
  return id > 0 && Number.isSafeInteger(id) ? id : null
}
