import { describe, expect, it } from 'vitest'
import type { DirectorRequest, MediaAsset, Scene } from '../../shared/index.ts'
import { resolveBestHookSegmentWindow } from '../hook-scenes.ts'
import { estimateSpeechSeconds, resolveEffectiveTargetDuration } from '../length-plan.ts'
import { normalizeVideoSceneTimestamps, type SuggestedTimes } from './clip-times.ts'
import { assignSingleAssetMotionVariety, resolveSceneMotion } from './scene-motion.ts'

const medium = (kind: 'image' | 'video', fields: Partial<MediaAsset> = {}) =>
  ({ kind, path: `/${fields.id}.mp4`, ...fields }) as MediaAsset
const clip = (id: string, duration: number) => medium('video', { id, duration })

describe('the plan of a video', () => {
  const cases: [string, Partial<DirectorRequest>, number[]][] = [
    ['an article', { targetDurationPreset: 'standard' }, [45, 139, 10, 9, 11, 12, 16]],
    ['an article without a preset', {}, [45, 139, 10, 9, 11, 12, 16]],
    ['a long article', { targetDurationPreset: 'deep' }, [60, 185, 13, 12, 14, 12, 16]],
    ['a clip', { inputSourceMode: 'video' }, [45, 139, 8, 7, 9, 14, 20]],
    [
      'a very short clip',
      { inputSourceMode: 'video', smartEditorialAuto: true, assets: [clip('a', 8)] },
      [12, 37, 2, 2, 3, 15, 21],
    ],
    [
      'a whole article',
      { targetDurationPreset: 'full_video', articleBodyText: 'từ '.repeat(2000) },
      [240, 740, 36, 35, 36, 17, 24],
    ],
    [
      'a whole clip',
      { inputSourceMode: 'video', targetDurationPreset: 'full_video', assets: [clip('a', 300)] },
      [240, 740, 24, 23, 24, 25, 35],
    ],
    [
      'a clip too short to set the length',
      {
        inputSourceMode: 'video',
        targetDurationPreset: 'full_video',
        assets: [clip('a', 7), clip('b', 0.4)],
      },
      [45, 139, 8, 7, 9, 14, 20],
    ],
    [
      'a slow language',
      { targetLanguage: 'ru-RU', targetDurationPreset: 'custom', customDurationSec: 500 },
      [240, 576, 24, 23, 24, 20, 28],
    ],
  ]
  it.each(cases)('fits %s', (_what, request, numbers) => {
    const plan = resolveEffectiveTargetDuration(request)
    expect([
      plan.targetSec,
      plan.totalWordsTarget,
      plan.sceneCount,
      plan.minScenes,
      plan.maxScenes,
      plan.wordsPerSceneMin,
      plan.wordsPerSceneMax,
    ]).toEqual(numbers)
  })

  it.each([
    ['', 'vi-VN', 2.4],
    ['một '.repeat(10), 'vi-VN', 3.6],
    ['một '.repeat(60), 'vi-VN', 12],
    ['字 '.repeat(40), 'zh-CN', 8.9],
    ['字'.repeat(100), 'zh-CN', 14],
  ])('knows how long a line takes: %s (%s)', (text, language, seconds) =>
    expect(estimateSpeechSeconds(text, language)).toBe(seconds),
  )
})

describe('the part of a clip that a scene shows', () => {
  const on = (id: string, estimatedDurationSec: number) =>
    ({ mediaPath: `/${id.toUpperCase()}.mp4`, estimatedDurationSec }) as Scene
  const cases: [string, MediaAsset[], Scene[], SuggestedTimes[] | undefined, string[]][] = [
    [
      'long narration loops',
      [clip('a', 10)],
      [on('a', 6), on('a', 6), on('a', 6)],
      undefined,
      ['0-6', '6-10', '2-8'],
    ],
    [
      'no scene gets the last instant',
      [clip('a', 7.9)],
      [on('a', 3.9), on('a', 3.9), on('a', 3.9)],
      undefined,
      ['0-3.9', '3.9-7.8', '0-3.9'],
    ],
    [
      'a shared clip',
      [clip('a', 10)],
      [on('a', 3), on('a', 5), on('a', 2)],
      undefined,
      ['0-3', '3-8', '8-10'],
    ],
    [
      "the model's times",
      [clip('a', 10)],
      [on('a', 4), on('a', 4)],
      [
        { inSec: 1, outSec: 4 },
        { inSec: 5, outSec: 9 },
      ],
      ['1-4', '5-9'],
    ],
    [
      "the model's last time lies behind the end",
      [clip('a', 10)],
      [on('a', 4), on('a', 4)],
      [
        { inSec: 1, outSec: 4 },
        { inSec: 5, outSec: 12 },
      ],
      ['1-4', '5-10'],
    ],
    [
      "the model's times run backwards",
      [clip('a', 10)],
      [on('a', 4), on('a', 4)],
      [
        { inSec: 5, outSec: 9 },
        { inSec: 1, outSec: 4 },
      ],
      ['0-5', '5-10'],
    ],
    [
      'all scenes on one of two clips',
      [clip('a', 10), clip('b', 30)],
      [on('a', 4), on('a', 4), on('a', 4), on('a', 4)],
      [{ inSec: 1, outSec: 4 }],
      ['0-10', '0-10', '10-20', '20-30'],
    ],
  ]
  it.each(cases)('%s', (_what, assets, scenes, wishes, times) => {
    const timed = normalizeVideoSceneTimestamps(scenes, assets, wishes)
    expect(timed.map(({ inSec, outSec }) => `${inSec}-${outSec}`)).toEqual(times)
  })

  it.each([
    [20, 5, undefined, undefined, 7.6, 12.6],
    [8, 5, undefined, undefined, 3, 8],
    [5, 4.5, undefined, undefined, 1.5, 5],
    [1, 5, undefined, undefined, 0, 1],
    [30, 5, 12, 13, 12, 17],
    [10, 5, 2, 9, 2, 9],
    [30, 5, 29.8, undefined, 11.4, 16.4],
    [6, 3.2, 2, undefined, 2, 5.2],
    [10, 5, 0, 6, 0, 6],
  ])('of %d s for a hook of %d s, suggested %s to %s', (length, want, start, end, inSec, outSec) =>
    expect(resolveBestHookSegmentWindow(length, want, start, end)).toEqual({ inSec, outSec }),
  )
})

describe('motion', () => {
  const wide = medium('image', { width: 1920, height: 1080 })
  const tall = medium('image', { width: 1000, height: 1150 })
  const clipOf = (width: number, height: number) => medium('video', { width, height })
  it.each([
    ['sales_split_shin', wide, undefined, 'body', 'punch_in', 'split_horizontal_async'],
    ['sales_blue_map', wide, undefined, 'hook', 'horizontal_pan', 'punch_in'],
    ['sales_blue_map', wide, undefined, 'body', 'horizontal_pan', 'horizontal_pan'],
    ['sales_blue_map', wide, wide, 'body', 'split_vertical_collage', 'split_vertical_collage'],
    ['news_60giay', tall, undefined, 'body', 'horizontal_pan', 'full_bleed_kenburns'],
    [
      'news_60giay',
      medium('image', { width: 1000, height: 1140 }),
      undefined,
      'body',
      'punch_in',
      'blur_3zone',
    ],
    ['news_60giay', clipOf(1920, 1080), undefined, 'body', 'horizontal_pan', 'horizontal_pan'],
    ['unknown', clipOf(1080, 1920), undefined, 'body', 'punch_in', 'full_bleed_kenburns'],
    ['news_60giay', undefined, undefined, 'body', undefined, 'blur_3zone'],
  ] as const)('on %s', (template, primary, secondary, phase, wish, motion) =>
    expect(resolveSceneMotion(primary, secondary, template, phase, wish)).toBe(motion),
  )

  it('varies on a single picture only', () => {
    const scenes = Array.from({ length: 5 }, () => ({ phase: 'body', motionStyle: 'blur_3zone' }) as Scene)
    const motions = (assets: MediaAsset[]) =>
      assignSingleAssetMotionVariety(scenes, assets, 'news_60giay').map(({ motionStyle }) => motionStyle)
    expect(motions([wide])).toEqual([
      'blur_3zone',
      'full_bleed_kenburns',
      'horizontal_pan',
      'blur_3zone',
      'full_bleed_kenburns',
    ])
    expect(new Set([...motions([wide, tall]), ...motions([clip('a', 5)])])).toEqual(new Set(['blur_3zone']))
  })
})
