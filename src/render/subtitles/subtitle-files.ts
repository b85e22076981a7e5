import { existsSync } from 'node:fs'
import { copyFile, mkdir, readdir, rm, stat } from 'node:fs/promises'
import { basename, extname, join } from 'node:path'
import {
  getAsciiSafeStageDir,
  getResourcesRoot,
  NON_ASCII_OR_APOSTROPHE_RE,
  randomText,
  renameWithRetry,
  resolveMultilingualFontForText,
  writeFileAtomic,
} from '../../host/index.ts'
import {
  type AssFont,
  buildTimelineSubtitleCues,
  completeSubtitleConfig,
  FONT_FILE_BY_FAMILY,
  generateAssContent,
  generateSrtContent,
  type NewsVisualConfig,
  type Scene,
  SUBTITLE_FONT_FAMILIES,
  type SubtitleConfig,
  type SubtitleCue,
} from '../../shared/index.ts'
import { drawsTextsByOldRule, translateForOldFilter } from '../drawn-colors.ts'
import { explainWriteError } from '../write-errors.ts'
import { readFontLineHeight } from './font-lines.ts'

export interface SubtitleRenderRequest {
  /** After speech synthesis: measured lengths and trims are final. */
  scenes: Scene[]
  subtitleConfig?: Partial<SubtitleConfig>
  newsVisualConfig: NewsVisualConfig
  templateId: string
  aspectRatio: string
  headlineEnds?: ReadonlyMap<string, number>
  /** The export's own folder; whoever made it removes it. */
  tempWorkDir: string
}

export interface SubtitleRenderAssets {
  /** Missing when there is nothing to burn in. */
  assSubtitlePath?: string
  assFontsDir?: string
  srtContent: string
  cues: SubtitleCue[]
}

/** What the subtitle files take from the machine. */
export interface SubtitleHost {
  fontForText(text: string): { fontPath: string; familyName: string; isNonLatin: boolean }
  /** A folder that any program can name, as far as the machine has one. */
  plainFolder(name: string): string
}

const THIS_MACHINE: SubtitleHost = {
  fontForText: resolveMultilingualFontForText,
  plainFolder: getAsciiSafeStageDir,
}

const OLD_FILE_MS = 2 * 60 * 60 * 1000
const SYSTEM_ARIAL = 'C:/Windows/Fonts/arialbd.ttf'

/** Writes the subtitles of an export and the font they need; answers where they lie. */
export async function prepareSubtitleAssetsForRender(
  request: SubtitleRenderRequest,
  host = THIS_MACHINE,
): Promise<SubtitleRenderAssets> {
  const config = completeSubtitleConfig(request.subtitleConfig)
  const cues = buildTimelineSubtitleCues(request.scenes, config)
  const srtContent = generateSrtContent(cues)
  if (cues.length === 0) return { srtContent, cues }

  const place = chooseFolders(request.tempWorkDir, host)
  try {
    await mkdir(place.fontsDir, { recursive: true })
    const otherFonts = await bringFontsOfOtherScripts(place.fontsDir, cues, host)
    const [other, ...more] = new Set(cues.map((cue) => otherFonts.get(cue)))
    // A film all in one other script needs no second font.
    const font = other && more.length === 0 ? other : await bringFont(place.fontsDir, config.fontFamily)
    const colors = (await drawsTextsByOldRule()) ? translateColors(config) : {}
    const content = generateAssContent({
      ...request,
      cues,
      config: { ...config, ...colors },
      ...font,
      fontOf: (cue) => otherFonts.get(cue),
    })
    if (place.isShared) await removeOldFiles(place.assDir)
    const assSubtitlePath = join(place.assDir, place.isShared ? `${uniqueName()}.ass` : 'subs.ass')
    await writeFileAtomic(assSubtitlePath, content)
    return { assSubtitlePath, assFontsDir: place.fontsDir, srtContent, cues }
  } catch (error) {
    throw explainWriteError(error, 'phụ đề', place.assDir)
  }
}

const translateColors = (config: SubtitleConfig): Partial<SubtitleConfig> => ({
  primaryColorHex: translateForOldFilter(config.primaryColorHex),
  highlightColorHex: translateForOldFilter(config.highlightColorHex),
  outlineColorHex: translateForOldFilter(config.outlineColorHex),
})

/**
 * ffmpeg's filter graph cannot name every path. An export whose own folder has a difficult one uses
 * two shared folders; when those are difficult too, ffmpeg runs in the export's folder and names the
 * files relatively.
 */
function chooseFolders(workDir: string, host: SubtitleHost) {
  if (NON_ASCII_OR_APOSTROPHE_RE.test(workDir)) {
    const assDir = host.plainFolder('subtitles')
    const fontsDir = host.plainFolder('subtitle_fonts')
    const isUsable = (folder: string) => existsSync(folder) && !NON_ASCII_OR_APOSTROPHE_RE.test(folder)
    if (isUsable(assDir) && isUsable(fontsDir)) return { assDir, fontsDir, isShared: true }
  }
  return { assDir: workDir, fontsDir: join(workDir, 'fonts'), isShared: false }
}

/** Brings a font for each line whose letters the subtitle fonts lack: one foreign word must not change all others. */
async function bringFontsOfOtherScripts(
  fontsDir: string,
  cues: readonly SubtitleCue[],
  host: SubtitleHost,
): Promise<Map<SubtitleCue, AssFont>> {
  const brought = new Map<string, AssFont>()
  const fonts = new Map<SubtitleCue, AssFont>()
  for (const cue of cues) {
    const { fontPath, familyName, isNonLatin } = host.fontForText(cue.text)
    if (!isNonLatin || !existsSync(fontPath)) continue
    let font = brought.get(fontPath)
    if (!font) {
      const extension = extname(fontPath)
      const stem = basename(fontPath, extension).replace(/[^A-Za-z0-9_-]/g, '')
      await copyFont(fontPath, fontsDir, `UnicodeSub${stem}${extension || '.ttf'}`)
      font = await describeFont(fontPath, familyName)
      brought.set(fontPath, font)
    }
    fonts.set(cue, font)
  }
  return fonts
}

/** Puts the font of a family into the folder; answers what the styles must know of it. */
async function bringFont(fontsDir: string, family: string): Promise<AssFont> {
  for (const fileName of FONT_FILE_BY_FAMILY[family] ?? []) {
    const source = join(getResourcesRoot(), 'fonts', fileName)
    if (!existsSync(source)) continue
    await copyFont(source, fontsDir, fileName)
    return describeFont(source, SUBTITLE_FONT_FAMILIES.get(fileName) ?? family)
  }
  if (!existsSync(SYSTEM_ARIAL)) return { resolvedFontName: family }
  await copyFont(SYSTEM_ARIAL, fontsDir, 'Arial-Bold.ttf')
  return describeFont(SYSTEM_ARIAL, 'Arial')
}

async function describeFont(path: string, resolvedFontName: string) {
  return { resolvedFontName, fontLineHeight: await readFontLineHeight(path) }
}

/** Other exports may read the copy at this moment, so it appears whole and is left alone when it is there. */
async function copyFont(source: string, fontsDir: string, name: string): Promise<void> {
  const target = join(fontsDir, name)
  const [wanted, present] = await Promise.all([stat(source), stat(target).catch(() => undefined)])
  if (present?.size === wanted.size) return
  const partial = `${target}.${uniqueName()}`
  try {
    await copyFile(source, partial)
    await renameWithRetry(partial, target)
  } catch (error) {
    await rm(partial, { force: true })
    throw error
  }
}

async function removeOldFiles(folder: string): Promise<void> {
  try {
    for (const name of await readdir(folder)) {
      if (!name.endsWith('.ass')) continue
      const path = join(folder, name)
      if (Date.now() - (await stat(path)).mtimeMs > OLD_FILE_MS) await rm(path, { force: true })
    }
  } catch {
    // Another export may be tidying too; what stays goes next time.
  }
}

const uniqueName = () => `lumetra_sub_${Date.now()}_${randomText(5)}`
