/*
 * Checks which files readFile refuses before it sends anything, and what it returns for one it
 * takes, with a stubbed bridge that records each request.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { ok } from '../../../../shared/errors.ts'
import { readFile } from './read-file.ts'

const asked = vi.fn<(channel: string, input: { text: string }) => void>()
const columns = (...titles: string[]) =>
  vi.stubGlobal('centre', {
    invoke: async (channel: string, input: { text: string }) => {
      asked(channel, input)
      return ok({ columns: titles })
    },
  })

afterEach(() => {
  vi.unstubAllGlobals()
  asked.mockClear()
})

/**
 * The bytes FF FE are the mark of little-endian UTF-16 and cannot occur in UTF-8, so decoding them
 * leaves replacement characters.
 */
const utf16 = (text: string) => new Uint8Array([0xff, 0xfe, ...Buffer.from(text, 'utf16le')])

test.each<[string, Uint8Array | string]>([
  ['tooLarge', new Uint8Array(15_000_001)],
  ['tooLarge', 'a'.repeat(5_000_001)],
  ['empty', ' \r\n\t\r\n'],
  ['notUtf8', Buffer.from('Téléphone;Élève', 'latin1')],
  ['notUtf8', utf16('Téléphone;Élève')],
])('a file is refused as %s before anything is sent', async (problem, content) => {
  columns('Élève')
  expect(await readFile(new File([content as BlobPart], 'liste.csv'))).toBe(problem)
  expect(asked).not.toHaveBeenCalled()
})

// Each letter takes two bytes, so the file has some 10,000,000 bytes but exactly the 5,000,000
// characters allowed.
test('a file loses its byte order mark, and its limit counts characters, not bytes', async () => {
  columns('التلميذ')
  const text = 'ت'.repeat(5_000_000)
  const read = await readFile(new File([`\ufeff${text}`], 'لائحة.csv'))
  expect(read).toEqual({ name: 'لائحة.csv', text, columns: ['التلميذ'] })
})
