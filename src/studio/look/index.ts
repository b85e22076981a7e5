import './look.css'

export { BackgroundStudioTab } from './backdrop/background-studio-tab.tsx'
export { changeLayout } from './marks/other-layout.ts'
export { OverlayStudioTab } from './marks/overlay-studio-tab.tsx'
export { SharedSubtitleStudio } from './subtitles/shared-subtitle-studio.tsx'
export { areSubtitlesOn, handleToggleMaster } from './subtitles/subtitle-switch.ts'
export { fieldOf, type Marked, sectionOf, TargetBlock } from './target-block.tsx'
