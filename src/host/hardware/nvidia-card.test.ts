import { chmodSync, readFileSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { folderWith } from '../places/test-system.ts'
import { NvidiaCard } from './nvidia-card.ts'

/** A computer whose tool gives these answers: about the card, and about its free memory alone. */
function computerWith(card: string, free = ''): string {
  const root = folderWith()
  const script = `#!/bin/sh\necho "$1" >> ${root}/asked\ncase "$1" in *name*) printf '${card}' ;; *) printf '${free}' ;; esac\n`
  writeFileSync(join(root, 'nvidia-smi'), script)
  chmodSync(join(root, 'nvidia-smi'), 0o755)
  vi.stubEnv('PATH', [root, process.env.PATH].join(delimiter))
  return root
}

test.each([
  [
    'Card X, 24564, 22100\\nOther, 1, 1',
    { cudaAvailable: true, gpuName: 'Card X', vramTotalMb: 24_564, vramFreeMb: 22_100 },
  ],
  ['Card X, 8192,', { cudaAvailable: true, vramTotalMb: 8192, vramFreeMb: 6144 }],
  ['Card X, 3072, 3000', { cudaAvailable: false, gpuName: '', vramTotalMb: 0 }],
  ['Card X, [N/A], [N/A]', { cudaAvailable: false }],
])('%j is read as a card that speech can use, or none', async (output, figures) => {
  computerWith(output)
  expect(await new NvidiaCard().whenKnown()).toMatchObject(figures)
})

test('who cannot wait gets the last figures; a computer without a card is asked once', async () => {
  const root = computerWith('Card X, 8192, 7000', '5000')
  const card = new NvidiaCard()
  expect(card.figures.cudaAvailable).toBe(false)
  expect((await card.whenKnown()).vramFreeMb).toBe(7000)
  expect((await card.refreshed()).vramFreeMb).toBe(5000)
  expect(card.figures.vramFreeMb).toBe(5000)
  expect(readFileSync(join(root, 'asked'), 'utf8').trim().split('\n')).toHaveLength(2)

  const empty = computerWith('')
  const none = new NvidiaCard()
  await none.refreshed()
  await none.refreshed()
  expect(readFileSync(join(empty, 'asked'), 'utf8').trim().split('\n')).toHaveLength(1)
})
