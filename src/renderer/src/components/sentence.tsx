import { Fragment, type ReactNode } from 'react'

/**
 * A translated text with places written `<name/>`, so that each language chooses its word order.
 * What a person typed goes in as a part, never as a value of the text: it could look like a place.
 */
export const Sentence = ({ text, parts }: { text: string; parts: Record<string, ReactNode> }) =>
  text.split(/<([A-Za-z][A-Za-z0-9]*)\/>/).map((piece, at) => {
    if (at % 2 === 0) return piece
    if (!Object.hasOwn(parts, piece)) throw new Error(`No part "${piece}" for "${text}"`)
    return <Fragment key={`${piece} ${at}`}>{parts[piece]}</Fragment>
  })
