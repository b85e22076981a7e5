import { createRoot } from 'react-dom/client'
import { installPlatform } from './platform/index.ts'

installPlatform()

const root = createRoot(document.getElementById('root')!)
window.lumetraApi.getAppVersion().then((version) => root.render(<h1>Lumetra {version}</h1>))
