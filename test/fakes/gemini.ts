/**
 * A Gemini service on this machine. Tests give it the answers they want. Started by hand, it writes scripts,
 * so that the whole studio can run against it: `node test/fakes/gemini.ts`.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'

export interface FakeAnswer {
  /** The model's text; a record is sent as JSON. */
  text?: unknown
  /** Any other status than 200 is an error with this message. */
  status?: number
  message?: string
  delayMs?: number
}

export interface FakeRequest {
  key: string
  // biome-ignore lint/suspicious/noExplicitAny: tests look at whatever was sent
  body: any
}

export interface FakeGemini {
  address: string
  /** Every request in its order. */
  requests: FakeRequest[]
  stop(): Promise<void>
}

type Answers = FakeAnswer | readonly FakeAnswer[] | ((request: FakeRequest) => FakeAnswer)

/** Whether a request wants an answer with this field, by its schema or, without one, by its instructions. */
export const asksFor = ({ body }: FakeRequest, field: string): boolean =>
  (JSON.stringify(body.response_format?.schema) ?? String(body.system_instruction)).includes(`"${field}"`)

/**
 * Answers each kind of request in its own way. A kind is named by a field of the answer that it asks for, such as
 * "scenes"; "research" is a web search. A request of no kind listed here fails.
 */
export function answerByKind(kinds: Readonly<Record<string, Answers>>): (request: FakeRequest) => FakeAnswer {
  const given = new Map<string, number>()
  return (request) => {
    const kind = request.body.tools
      ? 'research'
      : Object.keys(kinds).find((field) => field !== 'research' && asksFor(request, field))
    if (kind === undefined || !kinds[kind]) return { status: 500, message: 'no answer for this request' }
    const count = (given.get(kind) ?? 0) + 1
    given.set(kind, count)
    return answerOf(kinds[kind], request, count)
  }
}

/** The answer to the n-th request; the last one of a list serves all further ones. */
function answerOf(answers: Answers, request: FakeRequest, count: number): FakeAnswer {
  if (typeof answers === 'function') return answers(request)
  const list = [answers].flat()
  return list[Math.min(count, list.length) - 1] ?? { status: 500 }
}

/** Starts the service. */
export async function startFakeGemini(answers: Answers, port = 0): Promise<FakeGemini> {
  const requests: FakeRequest[] = []

  const server = createServer(async (incoming, outgoing) => {
    const send = (status: number, record: unknown) =>
      outgoing.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(record))
    // The studio tests its keys by asking for the list of models. A key may end with the status that it gets.
    if (incoming.method === 'GET') {
      const status = /-([45]\d\d)$/.exec(String(incoming.headers['x-goog-api-key']))?.[1]
      return send(Number(status ?? 200), { models: [] })
    }
    let sent = ''
    for await (const chunk of incoming.setEncoding('utf8')) sent += chunk
    const request = { key: String(incoming.headers['x-goog-api-key']), body: JSON.parse(sent) }
    requests.push(request)
    const {
      text = '',
      status = 200,
      message = 'fake failure',
      delayMs = 0,
    } = answerOf(answers, request, requests.length)
    await wait(delayMs)
    if (status !== 200) return send(status, { error: { code: status, status: 'FAKE', message } })
    const words = typeof text === 'string' ? text : JSON.stringify(text)
    // What is asked for sounds is answered in the older form.
    if (incoming.url?.includes(':generateContent'))
      return send(200, { candidates: [{ content: { role: 'model', parts: [{ text: words }] } }] })
    const content = [{ type: 'text', text: words }]
    send(200, {
      id: String(requests.length),
      status: 'completed',
      steps: [{ type: 'model_output', content }],
    })
  })
  await new Promise<void>((resolve) => server.listen(port, '127.0.0.1', resolve))
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    requests,
    stop: () =>
      new Promise((resolve) => {
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}

const LINES: [headline: string, spoken: string, query: string][] = [
  [
    'Vốn hơn <hl>72.000 tỷ đồng</hl>',
    'Hà Nội khởi công tuyến metro số 5 vào sáng nay.',
    'Hanoi metro construction site',
  ],
  ['Đi qua <hl>21 ga</hl>', 'Tuyến dài 38 km, nối Văn Cao với Hòa Lạc.', 'Hanoi elevated railway'],
  [
    'Nhanh nhất <hl>120 km/h</hl>',
    'Người dân sẽ đi từ trung tâm tới Hòa Lạc trong 35 phút.',
    'modern metro train interior',
  ],
  ['Có <hl>6 ga ngầm</hl>', 'Đoạn đi qua nội thành được đặt dưới lòng đất.', 'underground metro station'],
  [
    'Thêm một <hl>trục giao thông</hl>',
    'Tuyến mới giúp giảm xe trên đại lộ Thăng Long.',
    'Hanoi highway traffic',
  ],
  [
    'Dự kiến xong <hl>năm 2030</hl>',
    'Theo chủ đầu tư, công trình được làm trong 5 năm.',
    'railway engineers at work',
  ],
]

const HEAD = {
  projectTitle: 'Hà Nội khởi công metro số 5',
  suggestedSourceLabel: 'NGUỒN: Báo Thủ Đô',
  suggestedDateBadge: '',
}

/** The numbers that a request gives to the pictures it shows. */
const shownPictures = ({ body }: FakeRequest): number[] =>
  [...JSON.stringify(body.input).matchAll(/\[ỨNG VIÊN (\d+)/g)].map(([, number]) => Number(number))

/** Scripts about the same story, and a good word for every picture, in the form that was asked for. */
const ANSWERS_BY_HAND = answerByKind({
  research: { text: LINES.map(([, spoken]) => spoken).join('\n'), delayMs: 800 },
  evaluations: (request) => ({
    text: {
      evaluations: shownPictures(request).map((candidateIndex) => ({
        candidateIndex,
        keep: true,
        relevanceScore: 7,
        bestSceneIndex: candidateIndex,
      })),
    },
    delayMs: 800,
  }),
  rankedValidIndices: (request) => ({
    text: { rankedValidIndices: shownPictures(request), bestScore: 8 },
    delayMs: 800,
  }),
  hookStartSec: {
    text: {
      ...HEAD,
      displayHeadline: LINES[0]![0],
      ttsSpokenText: LINES[0]![1],
      hookStartSec: 0,
      hookEndSec: 5,
    },
    delayMs: 1500,
  },
  scenes: {
    text: {
      ...HEAD,
      scenes: LINES.map(([displayHeadline, ttsSpokenText, imageSearchQuery], assetIndex) => ({
        phase: assetIndex === 0 ? 'hook' : 'body',
        displayHeadline,
        ttsSpokenText,
        imageSearchQuery,
        assetIndex,
        motionStyle: 'full_bleed_kenburns',
        isSoundbite: false,
        safetyRedX: false,
      })),
    },
    delayMs: 1500,
  },
})

function answerByHand(request: FakeRequest): FakeAnswer {
  const { model, tools, response_format } = request.body
  const kind = tools ? 'research' : Object.keys(response_format?.schema?.properties ?? {}).at(-1)
  console.log(`${new Date().toLocaleTimeString()} ${model}, ${kind ?? 'without a schema'}`)
  return ANSWERS_BY_HAND(request)
}

if (import.meta.main) {
  const { address } = await startFakeGemini(answerByHand, Number(process.argv[2]) || 8199)
  console.log(`GOOGLE_GEMINI_BASE_URL=${address} GEMINI_API_KEY=AIza-fake-key-0001 npm start`)
}
