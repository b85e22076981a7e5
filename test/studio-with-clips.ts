/** The whole program with a video platform for an internet: one clip with burnt-in subtitles, one without. */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startStudio } from '../src/shell/start.ts'
import { networkTo, startNewsSite } from './fakes/news-site.ts'
import { drawSubtitledClip } from './fakes/subtitled-clips.ts'

const CLIPS = {
  'http://fb.watch/xem/1': ['Mưa lớn suốt đêm qua ở nhiều quận', 'Người dân lội nước đi làm từ sớm'],
  'http://fb.watch/xem/2': [],
}

const site = await startNewsSite()
const folder = mkdtempSync(join(tmpdir(), 'lumetra-platform-'))
for (const [address, texts] of Object.entries(CLIPS)) {
  const file = join(folder, 'clip.mp4')
  await drawSubtitledClip(file, { size: '720x1280', texts, fontSize: 10, margin: 60, seconds: 12 })
  const video = `${address}.mp4`
  site.serve({ address: video, html: readFileSync(file), contentType: 'video/mp4' })
  site.serve({ address, html: `<title>Phố ngập sau mưa lớn #tin</title><video src="${video}"></video>` })
  console.log(address)
}
rmSync(folder, { recursive: true })
await startStudio({ network: networkTo(site.port, ['fb.watch']) })
