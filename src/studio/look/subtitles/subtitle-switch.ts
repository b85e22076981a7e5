import { type StudioState, useLumetraStore } from '../../store/index.ts'

/** Whether the video gets subtitles. */
export const areSubtitlesOn = ({ subtitleConfig }: StudioState): boolean =>
  subtitleConfig.enabled && subtitleConfig.mode !== 'off'

/** Switches subtitles on or off; their kind comes back as it was. */
export function handleToggleMaster(): void {
  const studio = useLumetraStore.getState()
  const enabled = !areSubtitlesOn(studio)
  const needsMode = enabled && studio.subtitleConfig.mode === 'off'
  studio.updateSubtitleConfig({ enabled, ...(needsMode && { mode: 'karaoke_word' }) })
}
