/**
 * Which characters a person may type into a name. What would reorder or hide text is refused;
 * the marks that a copy and paste brings along are removed without a word.
 */
const REFUSED = /[\u0000-\u001f\u007f-\u009f\u2028\u2029\u202a-\u202e\u2066-\u2069]/
const REFUSED_BUT_LINE_FEED =
  /[\u0000-\u0009\u000b-\u001f\u007f-\u009f\u2028\u2029\u202a-\u202e\u2066-\u2069]/
const EVERY_REFUSED = new RegExp(REFUSED, 'g')
const PASTED_MARKS = /[\u061c\u200b\u200e\u200f\ufeff]/g
const PHONE_MARKS = /[\u061c\u200b-\u200f\u202a-\u202e\u2066-\u2069\ufeff]/g
const EASTERN_DIGITS = /[\u0660-\u0669\u06f0-\u06f9]/g
const PHONE_SEPARATORS = /[\s.()\-\u2010-\u2015]/g
const DIRECTION_CONTROLS = /[\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g

export const hasRefusedCharacter = (text: string, lineBreaksAllowed = false) =>
  (lineBreaksAllowed ? REFUSED_BUT_LINE_FEED : REFUSED).test(text)

export const withoutPastedMarks = (text: string) => text.replace(PASTED_MARKS, '')

/** A phone keeps only digits and "+", so its marks can go: nothing is left to reorder. */
export const withoutPhoneMarks = (text: string) => text.replace(PHONE_MARKS, '')

/** Digits typed on an Arabic or Persian keyboard become 0 to 9. */
export const westernDigits = (text: string) =>
  text.replace(EASTERN_DIGITS, (digit) => String(digit.charCodeAt(0) & 15))

/**
 * A phone number without the signs that people write between its digits. The "(0)" behind a
 * country code is never dialled, so it goes too.
 */
export const barePhone = (phone: string) =>
  westernDigits(withoutPhoneMarks(phone))
    .trim()
    .replace(/(?<!^)\(0\)/g, '')
    .replace(PHONE_SEPARATORS, '')

/** One cell of an imported file: null when it holds a character that a person may not type. */
export const cleanText = (text: string) =>
  hasRefusedCharacter(text) ? null : withoutPastedMarks(text)

/** For a name, kept as it was typed long ago, that becomes part of a file name. */
export const withoutHiddenCharacters = (text: string) =>
  withoutPastedMarks(text).replace(EVERY_REFUSED, '')

/** For names shown in list options and joined labels; the stored name is never changed by it. */
export const withoutDirectionControls = (text: string) => text.replace(DIRECTION_CONTROLS, '')
