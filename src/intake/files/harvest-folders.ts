import { createHash } from 'node:crypto'
import { mkdir } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getInstallation } from '../../host/index.ts'
import { diskErrorOf } from './disk-error.ts'

/** The folder for a job's downloads, made when missing. The same key always gives the same folder. */
export async function getHarvestDirForJob(jobKey: string): Promise<string> {
  const name = createHash('sha256').update(jobKey).digest('hex').slice(0, 12)
  const installation = getInstallation()
  const base = installation ? join(installation.appDataDir, 'harvested') : join(tmpdir(), 'lumetra-harvest')
  const folder = join(base, name)
  await mkdir(folder, { recursive: true }).catch((error) => {
    throw diskErrorOf(error) ?? error
  })
  return folder
}
