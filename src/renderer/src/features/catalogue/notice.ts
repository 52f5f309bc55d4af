import { createContext, use } from 'react'

/** Says on the catalogue's page what was just done; a form on another page says nothing. */
export const NoticeContext = createContext<(text: string) => void>(() => {})

export const useNotice = () => use(NoticeContext)
