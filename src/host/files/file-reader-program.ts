import { createInterface } from 'node:readline'
import { FILE_TASKS, type FileTasks } from './file-tasks.ts'

/* A program of its own that reads files of one drive: when the drive stops answering, only this program hangs. */

for await (const line of createInterface({ input: process.stdin })) {
  const { id, task, path } = JSON.parse(line) as { id: string; task: keyof FileTasks; path: string }
  let reply: object
  try {
    reply = { answer: FILE_TASKS[task](path) }
  } catch (error) {
    const { message, code } = error as NodeJS.ErrnoException
    reply = { refusal: message, code }
  }
  process.stdout.write(`${JSON.stringify({ id, ...reply })}\n`)
}
