import { ScrollText } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { formatMinSec, isNarrated } from '../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Badge, Button, Dialog, Empty, Input, Spinner } from '../ui/index.ts'
import { synthesizeAllStudioVoices } from '../workflows/index.ts'
import './script.css'
import { countScript } from './script-counts.ts'
import { ScriptLine } from './script-line.tsx'
import { ArticleSource, VideoSource } from './script-source.tsx'
import { fetchArticle, hasOwnScript, isArticleUnread } from './write-script.ts'

/** What runs at the moment, in the words of the run. */
function RunningWork() {
  const { t } = useUiLang()
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const voicing = useLumetraStore((studio) => studio.isSynthesizing && studio.ttsProgress?.message)
  const writing = isVideo
    ? t('Gemini đang phân tích video & viết kịch bản...', 'Gemini analyzing video & writing script...')
    : t('Gemini đang viết lại kịch bản & đấu nối ảnh...', 'AI rewriting script & matching visuals...')
  const message = isAnalyzing ? writing : voicing
  if (!message) return null
  return (
    <span className="line hint script-running" role="status">
      <Spinner /> <span className="cut">{message}</span>
    </span>
  )
}

function VoiceButtons() {
  const { t } = useUiLang()
  const isBusy = useLumetraStore((studio) => studio.isAnalyzing || studio.isSynthesizing)
  const isSynthesizing = useLumetraStore((studio) => studio.isSynthesizing)
  const { spoken, voiced } = countScript(useLumetraStore((studio) => studio.scenes))
  const missing = spoken - voiced
  return (
    <>
      {missing > 0 && voiced > 0 && (
        <Button disabled={isBusy} onClick={() => synthesizeAllStudioVoices({ onlyMissing: true })}>
          {t(`Tạo giọng câu sửa (${missing})`, `Voice Edited Lines (${missing})`)}
        </Button>
      )}
      <Button busy={isSynthesizing} disabled={isBusy || !spoken} onClick={() => synthesizeAllStudioVoices()}>
        {isSynthesizing
          ? t('Đang tạo Voice...', 'Synthesizing...')
          : t(`Tạo lại toàn bộ Voice (${spoken})`, `Regenerate All Voice (${spoken})`)}
      </Button>
    </>
  )
}

function ScriptFacts({ isVideo }: { isVideo: boolean }) {
  const { t } = useUiLang()
  const { spoken, voiced, originals, seconds } = countScript(useLumetraStore((studio) => studio.scenes))
  const length = formatMinSec(seconds)
  return (
    <>
      <span className="hint num">
        {isVideo && originals > 0
          ? t(`${spoken} đoạn mở đầu + Video gốc · ${length}`, `${spoken} hook + Original clip · ${length}`)
          : t(`${spoken} câu · ${length}`, `${spoken} lines · ${length}`)}
      </span>
      <Badge tone={spoken > 0 && voiced === spoken ? 'ok' : undefined}>
        Voice {voiced}/{spoken}
      </Badge>
    </>
  )
}

function close(): void {
  const { syncActiveStudioToQueueJob, setScriptModalOpen } = useLumetraStore.getState()
  syncActiveStudioToQueueJob()
  setScriptModalOpen(false)
}

type DraftProps = { draft: string; onDraft: (text: string) => void }

function ScriptEditor({ draft, onDraft }: DraftProps) {
  const { t } = useUiLang()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const title = useLumetraStore((studio) => studio.projectTitle)
  const scenes = useLumetraStore((studio) => studio.scenes)
  const hasScript = useLumetraStore(hasOwnScript)
  const { setProjectTitle } = useLumetraStore.getState()
  const [isSourceOpen, setSourceOpen] = useState(!hasScript)

  // An article that waits as a mere link is read when it is first looked at.
  const hasFetched = useRef(false)
  useEffect(() => {
    if (isVideo || hasFetched.current || !isArticleUnread()) return
    hasFetched.current = true
    void fetchArticle()
  }, [isVideo])

  const toggleSource = (isOpen: boolean) => {
    const isRewrite = isOpen && isVideo && hasScript && !draft.trim()
    if (isRewrite) {
      const lines = scenes.filter(isNarrated).map((scene) => scene.ttsSpokenText.trim())
      onDraft(lines.join('\n'))
    }
    setSourceOpen(isOpen)
  }
  const source = { isOpen: isSourceOpen, onToggle: toggleSource }
  const titleLabel = isVideo
    ? t('Tiêu đề video...', 'Video title...')
    : t('Tiêu đề bài báo / video...', 'Article / video title...')
  return (
    <Dialog
      className="script-editor"
      width={920}
      icon={ScrollText}
      title={isVideo ? t('KỊCH BẢN VIDEO', 'VIDEO SCRIPT') : t('KỊCH BẢN BÀI BÁO', 'ARTICLE SCRIPT')}
      head={hasScript && <ScriptFacts isVideo={isVideo} />}
      closeLabel={t('Lưu & Đóng (Esc)', 'Save & Close (Esc)')}
      onClose={close}
      closesOutside
      foot={
        <>
          <RunningWork />
          {hasScript && <VoiceButtons />}
          <Button kind={hasScript ? 'primary' : undefined} onClick={close}>
            {t('Lưu & Đóng', 'Save & Close')}
          </Button>
        </>
      }
    >
      <Input
        aria-label={titleLabel}
        placeholder={titleLabel}
        value={title}
        onChange={(event) => setProjectTitle(event.target.value)}
      />
      {isVideo ? <VideoSource draft={draft} onDraft={onDraft} {...source} /> : <ArticleSource {...source} />}
      {hasScript ? (
        <ol className="script-lines">
          {scenes.map((scene) => (
            <ScriptLine key={scene.id} scene={scene} />
          ))}
        </ol>
      ) : (
        <Empty icon={ScrollText} heading={t('Chưa có kịch bản', 'No script yet')} />
      )}
    </Dialog>
  )
}

/** The window in which the script is read, corrected and voiced. A typed draft outlives it. */
export function ScriptEditorModal() {
  const isOpen = useLumetraStore((studio) => studio.isScriptModalOpen)
  const place = useLumetraStore((studio) => `${studio.inputSourceMode} ${studio.activeQueueJobId}`)
  const [drafts, setDrafts] = useState<Readonly<Record<string, string>>>({})
  if (!isOpen) return null
  return (
    <ScriptEditor
      key={place}
      draft={drafts[place] ?? ''}
      onDraft={(text) => setDrafts((now) => ({ ...now, [place]: text }))}
    />
  )
}
