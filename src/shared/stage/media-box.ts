import type { AspectRatioId, CssPercentBox, StageRect } from '../records/index.ts'
import { rectToRatioCssStyle } from './dimensions.ts'
import { resolveStageLayoutMetrics } from './layout-metrics.ts'

/** What the preview knows about a scene when it places the media layer. */
export interface StageMediaContainerParams {
  aspectRatio: AspectRatioId
  templateId: string
  useSoundbiteCopyrightFrame: boolean
  isHeadlineTopLayout: boolean
  isBroadcastTvFrame: boolean
  isEditorialCardLayout: boolean
  isDualStackLayout: boolean
  isCleanSoundbiteBody: boolean
  isPhase1: boolean
  isFadeDeck: boolean
  isFullBleedFadeHook: boolean
  useCustomBg: boolean
  isForceVerticalSplit: boolean
  isForceHorizontalSplit: boolean
}

export interface StageMediaBox extends CssPercentBox {
  borderRadius?: string
}

/** The templates whose opening has a fade layout and a card layout. */
const PHASE1_NEWS_TEMPLATES = new Set(['news_60giay', 'news_dantri', 'news_vireo28'])

/**
 * Nothing else asks this function: stage and film place their media by `layOutMedia`. It answers the box of the
 * preview's media layer for every template, phase and backdrop.
 */
export function resolveStageMediaContainerCssStyle(params: StageMediaContainerParams): StageMediaBox {
  const metrics = resolveStageLayoutMetrics(params.aspectRatio)
  const { width, height, phase1News } = metrics
  const box = (rect: StageRect) => rectToRatioCssStyle(rect, width, height)
  const fromTop = (mediaH: number) => percentBox(0, 0, 100, (mediaH / height) * 100)
  const full = percentBox(0, 0, 100, 100)
  const { templateId, isCleanSoundbiteBody } = params

  if (params.useSoundbiteCopyrightFrame) return box(metrics.soundbiteFrame)
  if (params.isHeadlineTopLayout) return box(metrics.headlineTop.mediaRect)
  if (params.isBroadcastTvFrame) return { ...box(metrics.broadcastTv.tvRect), borderRadius: '2%' }
  if (params.isEditorialCardLayout) return box(metrics.editorialCard.mediaRect)
  if (params.isDualStackLayout) return full
  if (templateId === 'sales_split_shin' && !isCleanSoundbiteBody)
    return fromTop(metrics.salesSplitShin.mediaH)
  if (params.isFadeDeck && templateId !== 'sales_blue_map') return full
  if (PHASE1_NEWS_TEMPLATES.has(templateId) && params.isPhase1) {
    if (params.isFullBleedFadeHook) return fromTop(phase1News.fadeTopMediaH)
    return box(params.useCustomBg ? phase1News.customCutoutRect : phase1News.cutoutRect)
  }
  if (templateId === 'sales_blue_map' && !isCleanSoundbiteBody) return fromTop(metrics.salesBlueMap.mediaH)
  return params.useCustomBg ? customBackdropBox(params, metrics.isLandscape) : full
}

function customBackdropBox(params: StageMediaContainerParams, isLandscape: boolean): CssPercentBox {
  if (params.isForceVerticalSplit) {
    return isLandscape ? percentBox(8, 12, 84, 58) : percentBox(5, 21, 90, 41.67)
  }
  if (params.isForceHorizontalSplit) {
    return isLandscape ? percentBox(5, 14, 90, 56) : percentBox(5, 15.63, 90, 39.58)
  }
  return isLandscape ? percentBox(14, 10, 72, 58) : percentBox(0, 22.56, 100, 40.63)
}

function percentBox(left: number, top: number, width: number, height: number): CssPercentBox {
  const text = (value: number) => `${Number(value.toFixed(2))}%`
  return { left: text(left), top: text(top), width: text(width), height: text(height) }
}
