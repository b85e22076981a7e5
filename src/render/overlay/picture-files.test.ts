import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { SceneOverlayPng } from '../../shared/index.ts'
import { writeDataUrlPngsToDir } from './picture-files.ts'

const png = (text: string) => `data:image/png;base64,${Buffer.from(text).toString('base64')}`

test('pictures of the page become files; whatever else it sends is left out', () => {
  const parent = mkdtempSync(join(tmpdir(), 'overlay-files-'))
  const dir = join(parent, 'new', 'folder')
  try {
    expect(writeDataUrlPngsToDir([], dir).size).toBe(0)
    expect(existsSync(dir)).toBe(false)

    const files = writeDataUrlPngsToDir(
      [
        { sceneId: 'b 1/2', pngDataUrl: png('old') },
        { sceneId: 'a', pngDataUrl: png('first'.repeat(1_000_000)) },
        { sceneId: 'webp', pngDataUrl: 'data:image/webp;base64,AAAA' },
        { sceneId: 'broken', pngDataUrl: 'data:image/png;base64,AA\nAA' },
        { sceneId: '', pngDataUrl: png('nobody') },
        null as unknown as SceneOverlayPng,
        { sceneId: 'b 1/2', pngDataUrl: png('new') },
      ],
      dir,
    )
    expect([...files]).toEqual([
      ['b 1/2', join(dir, 'ov_b_1_2.png')],
      ['a', join(dir, 'ov_a.png')],
    ])
    expect(readFileSync(files.get('b 1/2')!, 'utf8')).toBe('new')
  } finally {
    rmSync(parent, { recursive: true })
  }
})
