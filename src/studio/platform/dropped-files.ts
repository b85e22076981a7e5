import { DROPPED_FILES } from '../../shared/index.ts'

/*
 * Only the back end can learn where a dropped file lies, and that takes a moment, while `extractDroppedFilePaths`
 * has to answer at once. So a drop is held back until the paths are known, and is then let go once more.
 */

const paths = new WeakMap<File, string>()
const waiting = new Map<number, { files: File[]; resolve: (paths: (string | null)[]) => void }>()
let nextId = 1

/** The paths of dropped files, in their order; files without a path are left out. */
export function extractDroppedFilePaths(files: unknown): string[] {
  if (!Array.isArray(files)) return []
  return files.flatMap((file: File) => paths.get(file) || [])
}

/** Takes the back end's answer about the files under this number. */
export function takeDroppedPaths(id: number, found: (string | null)[]): void {
  waiting.get(id)?.resolve(found)
  waiting.delete(id)
}

/** Finds out the paths of all files that are dropped on the page before the page hears of the drop. */
export function watchDrops(askForPaths: (id: number) => void): void {
  Object.defineProperty(window, DROPPED_FILES, { value: (id: number) => waiting.get(id)?.files })

  const onDrop = async (event: DragEvent) => {
    const files = [...(event.dataTransfer?.files ?? [])]
    if (!event.isTrusted || files.length === 0) return
    event.preventDefault()
    event.stopImmediatePropagation()
    // The browser empties the transfer after this event; the files themselves stay usable.
    const transfer = new DataTransfer()
    for (const file of files) transfer.items.add(file)
    const { target, clientX, clientY, screenX, screenY, ctrlKey, shiftKey, altKey, metaKey } = event

    const id = nextId++
    const found = await new Promise<(string | null)[]>((resolve) => {
      waiting.set(id, { files, resolve })
      askForPaths(id)
    })
    // A transfer hands out its own file objects, not those that were put in.
    const again = [...transfer.files]
    found.forEach((path, index) => {
      if (path && again[index]) paths.set(again[index], path)
    })
    const place = { clientX, clientY, screenX, screenY, ctrlKey, shiftKey, altKey, metaKey }
    target?.dispatchEvent(
      new DragEvent('drop', {
        bubbles: true,
        cancelable: true,
        composed: true,
        dataTransfer: transfer,
        ...place,
      }),
    )
  }
  window.addEventListener('drop', onDrop, { capture: true })
  // Beside a drop zone the browser would open the file in place of the studio.
  window.addEventListener('dragover', (event) => {
    if (event.defaultPrevented || !event.dataTransfer) return
    event.preventDefault()
    event.dataTransfer.dropEffect = 'none'
  })
}
