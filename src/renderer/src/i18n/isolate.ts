const LEFT_TO_RIGHT = '\u2066'
const BY_ITS_LETTERS = '\u2068'
const END = '\u2069'

/** For figures, codes and paths inside a text that can hold no element: a list, a tooltip, a label. */
export const ltrText = (text: string) => LEFT_TO_RIGHT + text + END

/** The same for a name or free text, whose own letters decide its direction. */
export const bidiText = (text: string) => BY_ITS_LETTERS + text + END
