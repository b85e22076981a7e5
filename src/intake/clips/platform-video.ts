import { mkdir, readdir, readFile } from 'node:fs/promises'
import { delimiter, dirname, isAbsolute, join } from 'node:path'
import {
  getFfmpegPath,
  getYtdlpPath,
  INPUT_OPTIONS,
  openGuardedProxy,
  runChild,
  ytdlpVersion,
} from '../../host/index.ts'
import type { YtdlpDownloadResult } from '../harvest-services.ts'
import { hostLabel } from '../page/harvest-messages.ts'
import { DOWNLOAD_MESSAGES, explainRefusal } from './platform-refusals.ts'

const TIME_LIMIT_MS = 90_000
/** Kept apart from the files of other harvests. */
const FOLDER = 'platform'
/** With another name it is half of a video: its picture or its sound. */
const VIDEO = /^video\.(?:mp4|mov|mkv|webm)$/i
const FACTS = 'video.info.json'

/** Only what comes over HTTP passes the guard: for other streams yt-dlp would start programs that know no proxy. */
const OVER_HTTP = '[protocol!^=rt][protocol!^=mms]'

/** The steps in which yt-dlp has ffmpeg open what it fetched. */
const FFMPEG_STEPS = ['Merger', 'FixupM3u8', 'FixupM4a', 'FixupStretched']

const argumentsFor = (address: string, folder: string) => [
  '--no-playlist',
  '--ignore-config',
  '--max-filesize',
  '500M',
  '--write-info-json',
  '-f',
  `bv*${OVER_HTTP}+ba${OVER_HTTP}/b${OVER_HTTP}`,
  // The stage plays H.264; "res" means the shorter side.
  '-S',
  'vcodec:h264,res:1080,acodec:aac',
  ...FFMPEG_STEPS.flatMap((step) => ['--ppa', `${step}+ffmpeg_i:${INPUT_OPTIONS.join(' ')}`]),
  '-o',
  join(folder.replaceAll('%', '%%'), 'video.%(ext)s'),
  address,
]

/** Lets a child find ffmpeg, with which it joins picture and sound. */
function withFfmpeg(env: NodeJS.ProcessEnv): NodeJS.ProcessEnv {
  const ffmpeg = getFfmpegPath()
  if (!isAbsolute(ffmpeg)) return env
  const name = Object.keys(env).find((key) => key.toUpperCase() === 'PATH') ?? 'PATH'
  return { ...env, [name]: [dirname(ffmpeg), env[name]].filter(Boolean).join(delimiter) }
}

type Facts = Pick<YtdlpDownloadResult, 'title' | 'description' | 'uploader'>

/** What the platform tells of the video; a damaged file tells nothing. */
async function readFacts(folder: string): Promise<Facts> {
  let facts: Record<string, unknown> = {}
  try {
    facts = Object(JSON.parse(await readFile(join(folder, FACTS), 'utf8')))
  } catch {
    // The video is there, and that is what was asked for.
  }
  const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
  return {
    title: text(facts.title),
    description: text(facts.description),
    uploader: text(facts.uploader) || text(facts.channel),
  }
}

async function download(address: string, folder: string): Promise<YtdlpDownloadResult> {
  const site = hostLabel(new URL(address))
  const program = await getYtdlpPath()
  if (!program) throw new Error(DOWNLOAD_MESSAGES.noProgram(site))
  await mkdir(folder, { recursive: true })
  const proxy = await openGuardedProxy()
  try {
    const run = await runChild(program, argumentsFor(address, folder), {
      timeoutMs: TIME_LIMIT_MS,
      env: withFfmpeg(proxy.env()),
      onStdout: () => {},
    })
    if (run.outcome === 'timeout') throw new Error(DOWNLOAD_MESSAGES.timeout)
    if (run.outcome === 'missing') throw new Error(DOWNLOAD_MESSAGES.noProgram(site))
    const names = await readdir(folder)
    const video = run.code === 0 && names.find((name) => VIDEO.test(name))
    if (video) return { videoPath: join(folder, video), ...(await readFacts(folder)) }
    if (run.code === 0 && names.includes(FACTS)) throw new Error(DOWNLOAD_MESSAGES.tooLarge)
    throw (
      proxy.failure() ?? new Error(explainRefusal(run.errorTail, run.code, site, await ytdlpVersion(program)))
    )
  } finally {
    proxy.close()
  }
}

/** The last download into each folder. */
const running = new Map<string, Promise<unknown>>()

/**
 * Fetches the video behind a platform's page. What is there already isn't fetched again, and a half file is continued.
 * Rejects with a sentence for the user, or with the network's own error.
 */
export async function runYtdlpDownload(address: string, harvestFolder: string): Promise<YtdlpDownloadResult> {
  const folder = join(harvestFolder, FOLDER)
  // Two at once would write into the same half file.
  const mine = Promise.allSettled([running.get(folder)]).then(() => download(address, folder))
  running.set(folder, mine)
  try {
    return await mine
  } finally {
    if (running.get(folder) === mine) running.delete(folder)
  }
}
