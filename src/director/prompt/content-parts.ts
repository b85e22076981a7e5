import { firstChars, type MediaAsset } from '../../shared/index.ts'
import type { ContentPart } from '../gemini/gemini-calls.ts'
import { choicesOf, type PromptInput } from './input.ts'

const SOURCE_CHARS = 8000
const FULL_LENGTH_SOURCE_CHARS = 12_000
const SOURCE_LABEL_RE = /^(?:link\s*)?(?:nguồn|source)\s*[:：]\s*/i
/** Names that the program gave to files; they would end up in headlines. */
const TECHNICAL_NAME_RE = /^media_\d+_[a-z0-9]+/i

const text = (content: string): ContentPart => ({ type: 'text', text: content })
const picture = (data: string): ContentPart => ({ type: 'image', data, mime_type: 'image/jpeg' })

/** What the model reads and sees: the source, then its pictures or the frames of its clip. */
export function buildContentParts(input: PromptInput): ContentPart[] {
  const { shown } = input
  const parts = [text(buildUserText(input))]
  const isClip = isClipForm(input)
  const keyframes = (isClip && shown.digest?.keyframes) || []
  for (const { label, base64 } of keyframes) parts.push(text(`Khung hình ${label}`), picture(base64))
  for (const [index, asset] of shown.media.entries()) {
    const thumbnail = shown.thumbnails[index]
    if (!thumbnail) continue
    if (keyframes.length === 0) parts.push(text(`[Tư liệu #${index}]`), picture(thumbnail))
    else if (asset.id !== shown.primaryVideo?.id)
      parts.push(text(`[Tư liệu ${index} (${asset.kind})]`), picture(thumbnail))
  }
  return parts
}

/** The opening sound of the clip; nothing for articles and silent clips. */
export function buildAudioParts(input: PromptInput): ContentPart[] {
  const audio = isClipForm(input) ? input.shown.digest?.audio : undefined
  if (!audio) return []
  return [
    text(`[Âm thanh ${audio.durationSec.toFixed(1)} giây đầu của video]`),
    { type: 'audio', data: audio.base64, mime_type: audio.mimeType },
  ]
}

function buildUserText(input: PromptInput): string {
  const { request, shown, sourceText, isFullLength } = input
  const siteName = request.siteName?.replace(SOURCE_LABEL_RE, '').trim()
  const media = shown.media.length > 0 ? shown.media.map(mediaLine).join('\n') : 'không có ảnh hay clip nào'
  const source = firstChars(sourceText, isFullLength ? FULL_LENGTH_SOURCE_CHARS : SOURCE_CHARS)
  const lines = [
    header(input),
    request.articleTitle && `TIÊU ĐỀ GỐC: ${request.articleTitle}`,
    siteName && `NƠI ĐĂNG: ${siteName}`,
    request.publishedDateText && `NGÀY ĐĂNG: ${request.publishedDateText}`,
    `TƯ LIỆU HÌNH (${shown.media.length}):${shown.media.length > 0 ? '\n' : ' '}${media}`,
  ]
  if (source) lines.push(`\n${isClipForm(input) ? 'BỐI CẢNH CỦA VIDEO' : 'NỘI DUNG NGUỒN'}:\n${source}`)
  else if (isClipForm(input)) lines.push('Các khung hình và âm thanh dưới đây chính là nguồn.')
  return lines.filter(Boolean).join('\n')
}

function header(input: PromptInput): string {
  const { form, plan } = input
  const { style, template } = choicesOf(input)
  const label = style.label.toLocaleUpperCase('vi-VN')
  if (form === 'hook') return `CÂU DẪN RỒI VIDEO GỐC · ${label} · ${template.name} (${template.id})`
  if (form === 'video') return `BÌNH LUẬN XUYÊN SUỐT VIDEO · ${label} · ${plan.targetSec}s · ${template.name}`
  return `BÀI VIẾT · ${form.toUpperCase()} · ${plan.targetSec} giây · ${template.name}`
}

function mediaLine(asset: MediaAsset, index: number): string {
  const name = TECHNICAL_NAME_RE.test(asset.name) ? `tu-lieu_${index + 1}` : asset.name
  const length = asset.duration > 0 ? `, ${asset.duration.toFixed(1)}s` : ''
  return `Hình ${index}: ${name} (${asset.kind}, ${asset.width}x${asset.height}${length})`
}

function isClipForm({ form }: PromptInput): boolean {
  return form === 'hook' || form === 'video'
}
