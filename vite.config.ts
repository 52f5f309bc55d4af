import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  root: 'src/renderer',
  plugins: [react(), tailwind()],
  build: { outDir: '../../dist/window', emptyOutDir: true, target: 'chrome130' },
})
