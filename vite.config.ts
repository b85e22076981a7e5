import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  root: 'src/studio',
  base: '/',
  publicDir: false,
  plugins: [react()],
  build: { outDir: '../../dist/studio', emptyOutDir: true, target: 'chrome120', chunkSizeWarningLimit: 4000 },
})
