import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { DemoVideoPaths } from '../../shared/index.ts'
import { getResourcesRoot } from '../places/install-roots.ts'

/** The folder of the two demo videos. */
const getDemoVideosDir = () => join(getResourcesRoot(), 'demos')

function readMetadata(): DemoVideoPaths['metadata'] {
  try {
    return JSON.parse(readFileSync(join(getDemoVideosDir(), 'demos.json'), 'utf8'))
  } catch {
    // The videos play without their captions.
    return null
  }
}

/** The demo video of each input mode, as far as they are there, with their captions. */
export function resolveDemoVideoPaths(): DemoVideoPaths {
  const present = (name: string) => {
    const file = join(getDemoVideosDir(), name)
    return existsSync(file) ? file : null
  }
  return { video: present('video.mp4'), article: present('article.mp4'), metadata: readMetadata() }
}
