import type { DelogoRect, MediaAsset, QueueJob, SourceBundle } from '../../shared/index.ts'
import { isAutoWebAsset } from '../../shared/index.ts'
import { mergeAssets, pathKey, type StudioState, useLumetraStore } from '../store/index.ts'
import { describeHarvest } from './harvest-preview.ts'

/** What a script is written from. */
export interface ScriptMaterial {
  title: string
  siteName: string
  publishedDateText: string
  body: string
  /** Everything that the script may show. */
  assets: MediaAsset[]
  /** What the source brought; it joins the project together with the script. */
  harvested: MediaAsset[]
  delogoRegions: DelogoRect[]
}

/** A topic of this length is an article of its own. */
const ARTICLE_CHARACTERS = 250
/** A typed text of this length takes the place of the article that was read. */
const OWN_TEXT_CHARACTERS = 60
/** A body that an article without address needs to be written from again. */
const REUSABLE_BODY_CHARACTERS = 80

const isWebAddress = (text: string): boolean => /^https?:\/\//i.test(text)

/** The files that a script may show before its source is read. */
function chooseOwnAssets(studio: StudioState, job: QueueJob | undefined): MediaAsset[] {
  const address = studio.sourceUrl.trim()
  const isNewSource = address !== '' || studio.topicPrompt.trim() !== ''
  const assets = isNewSource ? studio.assets.filter((asset) => !isAutoWebAsset(asset)) : studio.assets
  const jobFile = job?.sourceType === 'files' ? pathKey(job.sourceInput) : ''
  if (!jobFile || isWebAddress(address)) return assets
  const ofJob = assets.filter((asset) => pathKey(asset.path) === jobFile)
  return ofJob.length ? ofJob : assets
}

/** The harvest that the open job holds already, when it is the one that is asked for. */
function findReusableBundle(address: string, job: QueueJob | undefined): SourceBundle | undefined {
  const bundle = job?.harvestedBundle
  if (!bundle?.ok) return undefined
  const fits = address
    ? address.toLowerCase() === bundle.sourceUrl.trim().toLowerCase()
    : bundle.cleanBodyText.length >= REUSABLE_BODY_CHARACTERS
  return fits ? bundle : undefined
}

const fromBundle = (bundle: SourceBundle, assets: MediaAsset[], body: string): ScriptMaterial => ({
  title: bundle.title,
  siteName: bundle.siteName,
  publishedDateText: bundle.publishedDateText,
  body,
  assets: mergeAssets(
    assets,
    bundle.assets.filter((asset) => asset.path),
  ),
  harvested: bundle.assets,
  delogoRegions: bundle.autoDelogoRegions ?? [],
})

/**
 * Collects what the next script is written from. The source is read at most once: a harvest that the open job
 * holds is used again. `trouble` is why the source could not be read; the rest may still be enough for a script.
 */
export async function gatherScriptMaterial(
  studio: StudioState,
  isSamePlace: () => boolean,
  autoScanOcr: boolean,
): Promise<{ material: ScriptMaterial; trouble?: string }> {
  const address = studio.sourceUrl.trim()
  const topic = studio.topicPrompt.trim()
  const job = studio.queue.find(({ id }) => id === studio.activeQueueJobId)
  const assets = chooseOwnAssets(studio, job)

  const known = findReusableBundle(address, job)
  if (known) {
    const body = topic.length >= OWN_TEXT_CHARACTERS ? topic : known.cleanBodyText || topic
    const material = fromBundle(known, assets, body)
    return { material: { ...material, title: known.title || job!.title } }
  }
  const material: ScriptMaterial = {
    title: '',
    siteName: '',
    publishedDateText: '',
    body: !isWebAddress(address) && topic.length >= ARTICLE_CHARACTERS ? topic : '',
    assets,
    harvested: [],
    delogoRegions: [],
  }
  if (!isWebAddress(address)) return { material }

  const bundle = await window.lumetraApi.harvestSourceFromUrl({
    url: address,
    autoScanOcr,
    enrichRelatedWeb: false,
    preferVideo: studio.inputSourceMode === 'video',
  })
  if (!bundle.ok) return { material, trouble: bundle.errorMessage ?? '' }
  const now = useLumetraStore.getState()
  // The job keeps what was read for it, also when another one is open by now.
  if (job) now.updateQueueJobHarvestedBundle(job.id, bundle)
  if (isSamePlace()) now.setHarvestedPreview(describeHarvest(bundle, address))
  return {
    material: fromBundle(bundle, assets, [topic, bundle.cleanBodyText].filter(Boolean).join('\n\n')),
  }
}
