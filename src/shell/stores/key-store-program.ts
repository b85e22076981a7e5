import { text } from 'node:stream/consumers'
import { AsyncEntry } from '@napi-rs/keyring'
import type { KeyStoreTask } from './master-key.ts'

/*
 * A program of its own that asks the system's key store for one secret. The secret comes and goes over the standard
 * streams, because every user of the computer can read a command line.
 */

// On Linux the library would otherwise fall back to memory that a restart empties, and every key with it.
const options = process.platform === 'linux' ? { linux: { store: 'secret-service' as const } } : undefined
const entry = new AsyncEntry('Lumetra', 'master-key', options)
if ((process.argv[2] as KeyStoreTask) === 'write') await entry.setPassword(await text(process.stdin))
else process.stdout.write((await entry.getPassword()) ?? '')
