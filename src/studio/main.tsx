import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { StudioRoot } from './frame/index.ts'
import { installPlatform, saveBeforeClose } from './platform/index.ts'
import { flushWorkspaceSessionAsync } from './store/index.ts'

installPlatform()
saveBeforeClose(flushWorkspaceSessionAsync)

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <StudioRoot />
  </StrictMode>,
)
