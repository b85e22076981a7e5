import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  root: 'src/studio',
  base: '/',
  // The catalogue's pictures lie beside the page under their own names.
  publicDir: '../../resources/page',
  plugins: [react()],
  build: { outDir: '../../dist/studio', emptyOutDir: true, target: 'chrome120', chunkSizeWarningLimit: 4000 },
})
