import { globSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test } from 'vitest'

const SCREENS = join(import.meta.dirname, '..')
const SIDED =
  /(?<=["'`\s:-])(?:-?(?:m|p|scroll-[mp])[lr]-|(?:left|right)-(?=[\d([])|(?:text|float|clear)-(?:left|right)\b|(?:border|rounded)-(?:[lr]|[tb][lr])\b)[^\s"'`]*/g

test('screens name the start and the end of a line, never its left or right', () => {
  const sided = globSync('**/*.tsx', { cwd: SCREENS }).flatMap((file) =>
    [...readFileSync(join(SCREENS, file), 'utf8').matchAll(SIDED)].map(
      ([name]) => `${file}: ${name}`,
    ),
  )
  expect(sided).toEqual([])
})
