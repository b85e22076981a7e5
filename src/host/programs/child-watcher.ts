import { type ChildProcess, spawn } from 'node:child_process'

/*
 * A small process that outlives the studio by a moment. The studio's children have process groups of their own, so
 * nothing ends them when the studio is killed; the watcher holds a pipe to the studio, and ends them when it breaks.
 * It also ends the studio itself when that has promised to quit and hangs: a thread that waits for a dead drive keeps
 * a process from leaving by itself.
 */

/** One order a line: a word and a number. */
const SCRIPT = `
children=' '
while read -r order number; do
  case $order in
    add) children="$children$number " ;;
    remove) case $children in *" $number "*) children="\${children%%" $number "*} \${children#*" $number "}" ;; esac ;;
    quit)
      (
        while [ "$number" -gt 0 ]; do
          kill -0 "$PPID" || exit
          sleep 0.1
          number=$((number - 1))
        done
        kill -9 "$PPID"
      ) &
      ;;
  esac
done
for child in $children; do kill -9 "-$child" || kill -9 "$child"; done`

/** Windows ends children with their parent. */
const IS_NEEDED = process.platform !== 'win32'

let watcher: ChildProcess | undefined

/** Gives an order; a watcher that is not there yet first learns of the children that run already. */
function tell(order: string, running: Iterable<ChildProcess>): void {
  if (!IS_NEEDED) return
  if (!watcher) {
    const started = spawn('/bin/sh', ['-c', SCRIPT], {
      cwd: '/',
      env: { PATH: process.env.PATH },
      detached: true,
      stdio: ['pipe', 'ignore', 'ignore'],
    })
    const forget = () => {
      if (watcher === started) watcher = undefined
    }
    started.once('exit', forget).once('error', forget)
    started.stdin.on('error', forget)
    // The studio doesn't stay for its sake.
    started.unref()
    ;(started.stdin as unknown as { unref(): void }).unref()
    watcher = started
    for (const { pid } of running) if (pid !== undefined) started.stdin.write(`add ${pid}\n`)
  }
  watcher.stdin?.write(`${order}\n`)
}

/** Lets a child end with this process, however that ends; `running` are all of them. */
export function watchChild(child: ChildProcess, running: Iterable<ChildProcess>): void {
  const { pid } = child
  if (pid === undefined) return
  tell(`add ${pid}`, running)
  child.once('exit', () => watcher?.stdin?.write(`remove ${pid}\n`))
}

/** Ends this process by force when it is still there after this time. */
export function quitWithin(ms: number): void {
  tell(`quit ${Math.round(ms / 100)}`, [])
}
