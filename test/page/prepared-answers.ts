import music from '../../resources/audio/bgm.json'
import {
  ALL_EDGE_VOICES,
  DEFAULT_BRAND_KITS,
  SOUND_EFFECTS,
  toShortLangCode,
  VIENEU_BASE_VOICES,
  type VoiceRecord,
} from '../../src/shared/index.ts'
import type { FakeAnswers } from './fake-bridge.ts'

/** The repository's folder on this machine, told by the page server. */
const repository = import.meta.env.VITE_REPOSITORY as string

const edgeVoices = ALL_EDGE_VOICES.map(
  ({ id, name, gender, languageCode, locale }): VoiceRecord => ({
    id,
    name,
    gender,
    locale,
    engine: 'edge',
    language: toShortLangCode(languageCode),
    region: '',
    style: '',
    scope: 'default',
    sampleText: '',
  }),
)
const cpuVoices = VIENEU_BASE_VOICES.map(
  (voice): VoiceRecord => ({
    ...voice,
    engine: 'vieneu',
    language: 'vi',
    style: voice.name.split('•').at(-1)!.replace(')', '').trim(),
    scope: 'library',
    sampleText: '',
  }),
)

/** A machine with everything in place and no saved session, as the studio finds it at its start. */
export function preparedAnswers(): FakeAnswers {
  const font = (file: string) => `${repository}/resources/fonts/${file}-Bold.ttf`
  return {
    getAppVersion: () => '1.0.2',
    detectHardware: () => ({
      bestEncoder: 'libx264',
      gpuName: '',
      vramTotalMB: 0,
      vramFreeMB: 0,
      ramTotalMB: 16_000,
      ramFreeMB: 9000,
      recommendedWorkers: 2,
      maxSafeWorkers: 3,
      availableEncoders: ['libx264'],
      cpuCores: 8,
      performanceTier: 'standard',
      hwDecodeSupported: false,
      recommendedTtsWorkers: 2,
    }),
    getResourceHealth: () => ({
      ffmpegReady: true,
      ffprobeReady: true,
      ytdlpReady: false,
      vieneuReady: true,
      vieneuVoiceCount: VIENEU_BASE_VOICES.length,
      pythonExePath: null,
      localModelDir: null,
      fontsCount: 6,
      bgmCount: music.bgms.length,
      sfxCount: 0,
      edgeTtsReady: false,
      edgeLanguageCount: 0,
      omniVoiceReady: false,
      omniVoiceCount: 0,
    }),
    getCredentialStatus: () => ({ totalKeys: 3, hasActiveKey: true, maskedKeys: [] }),
    listLocalVieNeuVoices: () => VIENEU_BASE_VOICES.map((voice) => ({ ...voice, wavPresetExists: false })),
    getVoiceCatalogBundle: () => ({
      edgeVoices,
      vieneuVoices: cpuVoices,
      omniVoices: [],
      status: {
        edgeReady: false,
        vieneuReady: true,
        omniVoiceReady: false,
        cudaAvailable: false,
        edgeCount: edgeVoices.length,
        vieneuCount: cpuVoices.length,
        omniCount: 0,
        omniRuntimeRoot: null,
      },
    }),
    listBundledBgms: () =>
      music.bgms.map((track) => ({
        ...track,
        filePath: `${repository}/resources/audio/bgm/${track.fileName}`,
      })),
    getSoundEffectPaths: () =>
      Object.fromEntries(
        SOUND_EFFECTS.map((name) => [name, `${repository}/resources/audio/sfx/${name}.wav`]),
      ),
    getDefaultOutputDir: () => '/home/lumetra/Videos/Lumetra',
    saveBrandKit: (kit) => [kit],
    listBrandKits: () => DEFAULT_BRAND_KITS.map((kit) => ({ ...kit })),
    listConfigPresets: () => [],
    getBundledFontPaths: () => ({
      'Be Vietnam Pro': font('BeVietnamPro'),
      Montserrat: font('Montserrat'),
      Lexend: font('Lexend'),
      Inter: font('Inter'),
      Roboto: font('Roboto'),
      Nunito: font('Nunito'),
    }),
    loadWorkspaceSession: () => ({ ok: true, enabled: true, session: null, missingFilesCount: 0 }),
    saveWorkspaceSession: (session) => ({ ok: true, savedAt: session.savedAt, bytesWritten: 1 }),
    saveWorkspaceSessionSync: (session) => ({ ok: true, savedAt: session.savedAt, bytesWritten: 1 }),
    getDemoVideoPaths: () => ({ video: null, article: null, metadata: null }),
    listLiveEdgeVoices: () => [],
    readImageDataUrl: () => null,
    saveOutputDirPreference: () => true,
    minimizeWindow: () => {},
    maximizeWindow: () => true,
    closeWindow: () => {},
    openExternalUrl: () => true,
  }
}
