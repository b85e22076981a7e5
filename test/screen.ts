import { execFileSync, spawn } from 'node:child_process'

export interface Screen {
  /** What programs need to draw on it. */
  env: Record<string, string>
  /** Runs a program on it and answers what it prints. */
  run(program: string, ...args: string[]): string
  stop(): void
}

/** A screen of its own with a window manager, invisible to the user. */
export async function startScreen(size = '1600x1000'): Promise<Screen> {
  const server = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', `${size}x24`, '-nolisten', 'tcp'], {
    stdio: ['ignore', 'pipe', 'ignore'],
  })
  const number = await new Promise<string>((resolve, reject) => {
    server.stdout.once('data', (data) => resolve(String(data).trim()))
    server.once('error', reject)
  })
  const env = { DISPLAY: `:${number}` }
  const manager = spawn('openbox', [], { env: { ...process.env, ...env }, stdio: 'ignore' })
  return {
    env,
    run: (program, ...args) =>
      execFileSync(program, args, { env: { ...process.env, ...env }, encoding: 'utf8' }),
    stop() {
      manager.kill()
      server.kill()
    },
  }
}
