import './styles/window.css'
import { createRoot } from 'react-dom/client'
import { createHashRouter } from 'react-router'

import { App } from './app/app.tsx'
import { routes } from './app/routes.tsx'
import { followLanguage } from './i18n/i18n.ts'
import { ignoreHeldEnter } from './lib/held-enter.ts'
import { createQueryClient, reading } from './lib/readings.ts'

/** How long the first picture waits for the first answer, which is mostly there at once. */
const FIRST_ANSWER_MS = 50

followLanguage()
ignoreHeldEnter()

const client = createQueryClient()
await Promise.race([
  client.prefetchQuery(reading('app.status', {})),
  new Promise((goOn) => setTimeout(goOn, FIRST_ANSWER_MS)),
])
createRoot(document.getElementById('root')!).render(
  <App client={client} router={createHashRouter(routes)} />,
)
