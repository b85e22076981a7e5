import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { StudioRoot } from './frame/index.ts'
import { installPlatform } from './platform/index.ts'

installPlatform()

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <StudioRoot />
  </StrictMode>,
)
