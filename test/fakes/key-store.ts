import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'

/** A locked key store on a message bus of its own. */
export interface LockedKeyStore {
  /** What a program needs to find it. */
  env: Record<string, string>
  /** How often the user was asked for the password. */
  questions(): number
  stop(): void
}

/** Starts the store; it asks for a password that nobody ever gives. */
export async function startLockedKeyStore(): Promise<LockedKeyStore> {
  const bus = spawn('dbus-daemon', ['--session', '--nofork', '--print-address'], {
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  const [address] = await once(bus.stdout, 'data')
  const env = { DBUS_SESSION_BUS_ADDRESS: String(address).trim() }
  // Debian's own Python knows the bus.
  const store: ChildProcess = spawn('/usr/bin/python3', [join(import.meta.dirname, 'key-store.py')], {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  let output = ''
  store.stdout!.on('data', (chunk) => {
    output += chunk
  })
  await once(store.stdout!, 'data')
  return {
    env,
    questions: () => output.split('asked').length - 1,
    stop() {
      store.kill()
      bus.kill()
    },
  }
}
