/*
 * Checks how listedNames pairs the names of an import file with the offers and groups of a
 * catalogue, and that it carries a group's start along.
 */
import { expect, test } from 'vitest'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { listedNames } from './listed-names.ts'

const offer = (id: number, nameFr: string, nameAr: string | null = null, archived = false) => ({
  id,
  nameFr,
  nameAr,
  archived,
})
const group = (id: number, name: string) => ({ id, name, archived: false })

const catalogue = {
  offers: [
    offer(1, 'Anglais B1'),
    offer(2, 'maths'),
    offer(3, 'Physique', ' الفيزياء '),
    offer(4, 'SVT', null, true),
  ],
  groups: [group(5, 'Samedi'), group(6, 'Samedi'), group(7, 'Lundi')],
} as Catalogue

test('a listed name is matched only when exactly one offer or group bears it', () => {
  // 'Maths' finds nothing because letter case counts, 'SVT' because its offer is archived, and
  // 'Samedi' because two groups bear it; the padded Arabic name matches once trimmed.
  const names = {
    offerNames: ['Anglais B1', 'Maths', 'الفيزياء', 'SVT'],
    groupNames: ['Samedi', 'Lundi'],
    groupStarts: [null, '2026-09-02'],
  }
  const found = listedNames(names, catalogue)
  expect(found.map(({ name, chosen }) => [name, chosen])).toEqual([
    ['Anglais B1', 1],
    ['Maths', null],
    ['الفيزياء', 3],
    ['SVT', null],
    ['Samedi', null],
    ['Lundi', 7],
  ])
  expect(found.at(-1)!.start).toBe('2026-09-02')
})
