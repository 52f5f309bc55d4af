import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'

/**
 * Has the browser compile the scripts whole while they load. It would otherwise wait for each
 * function's first call, which is a third of the time until the first menu is drawn.
 */
const compiledWhileLoading: Plugin = {
  name: 'compiled-while-loading',
  generateBundle: {
    order: 'post',
    handler(_, files) {
      for (const file of Object.values(files)) {
        if (file.type === 'chunk') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
}

/** What the first screen needs, in files that the browser compiles side by side. */
const libraries = [
  { name: 'react', test: /node_modules\/(react|react-dom|scheduler)\// },
  { name: 'pages', test: /node_modules\/(react-router|@tanstack)\// },
  { name: 'forms', test: /node_modules\/(zod|react-hook-form|i18next|react-i18next)\// },
]

export default defineConfig({
  root: 'src/renderer',
  plugins: [react(), tailwind(), compiledWhileLoading],
  build: {
    outDir: '../../dist/window',
    emptyOutDir: true,
    target: 'chrome130',
    rolldownOptions: { output: { codeSplitting: { groups: libraries } } },
  },
})
