import './look.css'

export { BackgroundStudioTab } from './backdrop/background-studio-tab.tsx'
export { fieldOf, type Marked, sectionOf, TargetBlock } from './target-block.tsx'
