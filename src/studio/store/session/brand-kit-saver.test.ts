import { expect, it } from 'vitest'
import type { BrandKit } from '../../../shared/index.ts'
import { openTestStudio, type TestStudio, testAsset, testJob } from '../test-studio.ts'
import { createBrandKitSaver } from './brand-kit-saver.ts'

/** A studio whose back end keeps brand kits. */
function openStudio(kept: Map<string, BrandKit>): TestStudio {
  const studio = openTestStudio({
    backEnd: {
      saveBrandKit: async (kit) => {
        kept.set(kit.id, kit)
        return []
      },
    },
  })
  if (kept.size > 0) studio.now.setBrandKits([...kept.values()])
  createBrandKitSaver(studio.store, studio.environment).startBrandKitKeeping()
  studio.now.setWorkspaceHydrated(true)
  return studio
}

it('her own texts outlive a restart; those of a source, and her corrections of them, stay with their project', () => {
  const kept = new Map<string, BrandKit>()
  const first = openStudio(kept)
  first.now.addBatchVideoFiles([testAsset('/cua-toi.mp4')])
  first.now.updateBrandKit({ sourceLabel: 'NGUỒN: KÊNH TÔI' })
  first.now.enqueueJob(testJob('bai'))
  first.now.setInputSourceMode('article')
  first.now.selectQueueJobForEditing('bai')
  const today = first.now.brandKit.dateBadgeText
  // The article is as old as the day: her date and that of the source read alike.
  first.now.creditProject({ siteName: 'NGUỒN: BÁO A', publishedDateText: today })
  first.now.updateBrandKit({ sourceLabel: 'NGUỒN: BÁO A ONLINE', dateBadgeText: 'SÁNG NAY' })
  // The page is read once more for its script.
  first.now.creditProject({ siteName: 'NGUỒN: BÁO A', publishedDateText: today })
  first.wait(1000)
  expect([...kept.values()]).toMatchObject([{ sourceLabel: 'NGUỒN: KÊNH TÔI' }])

  const second = openStudio(kept)
  second.now.hydrateWorkspaceSession(first.now.buildWorkspaceSessionSnapshot())
  expect(second.now.brandKit.sourceLabel).toBe('NGUỒN: BÁO A ONLINE')
  second.now.addBatchVideoFiles([testAsset('/moi.mp4')])
  expect(second.now.brandKit).toMatchObject({ sourceLabel: 'NGUỒN: KÊNH TÔI', dateBadgeText: today })

  // Without the session, too.
  expect(openStudio(kept).now.brandKit.sourceLabel).toBe('NGUỒN: KÊNH TÔI')
})

it('an undo takes a slip back from the kit', () => {
  const kept = new Map<string, BrandKit>()
  const studio = openStudio(kept)
  studio.now.updateBrandKit({ channelBadge: 'KÊNH TÔO' })
  studio.wait(1000)
  expect([...kept.values()]).toMatchObject([{ channelBadge: 'KÊNH TÔO' }])
  studio.now.undo()
  studio.wait(1000)
  expect([...kept.values()]).toMatchObject([{ channelBadge: 'LUMETRA 24H' }])
})
