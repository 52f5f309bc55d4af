import type { PayerRow, SearchHit, SimilarPeople, StudentRow } from '../../shared/answers/people.ts'
import { phoneForms, phoneQueryOf, searchKey } from '../../shared/search.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Service } from '../service.ts'
import {
  digitsOf,
  type KnownFamily,
  keysOf,
  knownFamilies,
  nameKeysOf,
  phonesOf,
} from './known-families.ts'

/** The most families, payers or students that one answer holds. */
const SEARCH_HITS_MAX = 50

/** The families that a name in either script, or a part of a phone number, may mean: best first. */
export function searchPeople(ctx: Service, query: string): SearchHit[] {
  const digits = phoneQueryOf(query)
  const rankOf = digits === null ? nameRank(searchKey(query)) : phoneRank(phoneForms(digits))
  return Array.from(knownFamilies(ctx), (family) => ({ ...family, rank: rankOf(family) }))
    .filter(({ rank }) => rank < NOT_FOUND)
    .toSorted((a, b) => a.rank - b.rank || inOrder(a, b))
    .slice(0, SEARCH_HITS_MAX)
    .map(({ hit }) => hit)
}

const NOT_FOUND = 3

/**
 * 0 for somebody's whole name, 1 for the beginnings of words, 2 for letters inside them. Each word
 * is looked for in the whole family: "Omar Tazi" also finds Omar, the son of Mrs Tazi.
 */
const nameRank = (key: string) => {
  const words = key.split(' ')
  const starts = words.map((word) => ` ${word}`)
  return ({ keys, words: known }: KnownFamily) => {
    if (key === '' || !words.every((word) => known.includes(word))) return NOT_FOUND
    if (keys.includes(key)) return 0
    return starts.every((start) => known.includes(start)) ? 1 : 2
  }
}

/** 0 for somebody's whole number, 1 for its beginning, 2 for digits inside it. */
const phoneRank =
  (forms: string[]) =>
  ({ phones }: KnownFamily) => {
    const rank = (phone: string) => {
      if (forms.includes(phone)) return 0
      if (forms.some((form) => phone.startsWith(form))) return 1
      return forms.some((form) => phone.includes(form)) ? 2 : NOT_FOUND
    }
    return Math.min(NOT_FOUND, ...phones.map(rank))
  }

/** By the payer's name, in the same order on every PC, whatever its language. */
function inOrder(a: KnownFamily, b: KnownFamily): number {
  const [keyA, keyB] = [a.keys[0]!, b.keys[0]!]
  if (keyA === keyB) return a.hit.payer.id - b.hit.payer.id
  return keyA < keyB ? -1 : 1
}

/** Who already has the name, in either script, or the phone of a person about to be saved. */
export function findSimilar(
  db: NodeSqliteDb,
  { name, nameAlt, phone }: Input<'people.findSimilar'>,
): SimilarPeople {
  const keys = nameKeysOf({ name, nameAlt })
  const forms = phone === null ? [] : phoneForms(digitsOf(phone))
  const asked = { keys: JSON.stringify(keys), forms: JSON.stringify(forms) }
  // The key of a whole name also stands inside longer names: those aren't similar.
  const similar = <Row extends PayerRow | StudentRow>(rows: Row[]) =>
    rows
      .filter(
        (person) =>
          keysOf(person).some((key) => keys.includes(key)) ||
          phonesOf(person).some((number) => forms.includes(number)),
      )
      .slice(0, SEARCH_HITS_MAX)
  return {
    payers: similar(
      db.all<PayerRow>(
        `SELECT id, kind, name, name_alt AS nameAlt, phone1, phone2
         FROM payer
         WHERE archived = 0 AND (
           EXISTS (SELECT 1 FROM json_each(:keys) WHERE instr(name_search, value))
           OR replace(phone1, '+', '') IN (SELECT value FROM json_each(:forms))
           OR replace(phone2, '+', '') IN (SELECT value FROM json_each(:forms))
         )
         ORDER BY id`,
        asked,
      ),
    ),
    students: similar(
      db.all<StudentRow>(
        `SELECT id, payer_id AS payerId, name, name_alt AS nameAlt, phone
         FROM student
         WHERE archived = 0 AND (
           EXISTS (SELECT 1 FROM json_each(:keys) WHERE instr(name_search, value))
           OR replace(phone, '+', '') IN (SELECT value FROM json_each(:forms))
         )
         ORDER BY id`,
        asked,
      ),
    ),
  }
}
