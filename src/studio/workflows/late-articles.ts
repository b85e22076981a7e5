import { openProjectId, type StudioActions, useLumetraStore } from '../store/index.ts'

type RunAction = <Name extends keyof StudioActions>(
  name: Name,
  ...args: Parameters<StudioActions[Name]>
) => ReturnType<StudioActions[Name]>

/**
 * Files articles in their tab. As long as she is where she asked for them, the first one opens, and all is one undo
 * step; else they join the list beside what she does by now, and no undo of that touches them.
 */
export function inAskedArticles<Answer>(
  asked: string,
  file: (run: RunAction, opens: boolean) => Answer,
): Answer {
  const studio = useLumetraStore.getState()
  const isShown = studio.inputSourceMode === 'article'
  const present = openProjectId(isShown ? studio : studio.modeWorkspaces.article)
  const opens = present === asked && !studio.isScriptModalOpen
  if (!isShown || !opens) {
    return file((name, ...args) => useLumetraStore.runBeside('article', name, ...args), opens)
  }
  const endStep = useLumetraStore.joinEdits()
  try {
    return file((name, ...args) => {
      const action = useLumetraStore.getState()[name] as (...args: unknown[]) => unknown
      return action(...args) as ReturnType<StudioActions[typeof name]>
    }, opens)
  } finally {
    endStep()
  }
}
