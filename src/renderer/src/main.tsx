import './styles/window.css'
import { createRoot } from 'react-dom/client'
import { createHashRouter } from 'react-router'

import { App } from './app/app.tsx'
import { routes } from './app/routes.tsx'
import { followLanguage } from './i18n/i18n.ts'
import { ignoreHeldEnter } from './lib/held-enter.ts'
import { catchLostFocus } from './lib/lost-focus.ts'
import { createQueryClient } from './lib/readings.ts'

followLanguage()
ignoreHeldEnter()
catchLostFocus()
createRoot(document.getElementById('root')!).render(
  <App client={createQueryClient()} router={createHashRouter(routes)} />,
)
