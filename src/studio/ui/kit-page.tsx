// Every control of the kit in every state, to be looked at in all three themes: `npx vite` and open
// /ui/kit-page.html?theme=light. It is no part of the built studio.
import {
  BookA,
  Captions,
  Check,
  Copy,
  FileText,
  Folder,
  KeyRound,
  Layers,
  Mic,
  Play,
  Plus,
  Radar,
  Rocket,
  Scissors,
  Search,
  Square,
  Stamp,
  Star,
  Trash2,
  Type,
  Upload,
  X,
} from 'lucide-react'
import { type ReactNode, StrictMode, useRef, useState } from 'react'
import { createRoot } from 'react-dom/client'
import {
  ArmedButton,
  Badge,
  Button,
  Card,
  Checkbox,
  Chip,
  ColorField,
  ColorSwatchRow,
  Dialog,
  Dot,
  Empty,
  Field,
  FoldingSection,
  Icon,
  IconButton,
  Input,
  MenuButton,
  MenuItem,
  MenuRule,
  Note,
  NumberField,
  Picker,
  Pill,
  Progress,
  Row,
  Section,
  Segments,
  Select,
  Skeleton,
  Slider,
  SliderRow,
  SliderValue,
  Spinner,
  Swatch,
  startFirstClickRule,
  Tabs,
  TextArea,
  Toast,
  Toggle,
  Tooltip,
} from './index.ts'
import './kit-page.css'

const nothing = () => {}

function Sample({ title, code, children }: { title: string; code: string; children: ReactNode }) {
  return (
    <section className="sample">
      <Heading title={title} code={code} />
      {children}
    </section>
  )
}

function Heading({ title, code }: { title: string; code: string }) {
  return (
    <h2>
      {title} <code>{code}</code>
    </h2>
  )
}

function Buttons() {
  return (
    <>
      <Sample title="Nút" code="btn">
        <div className="states">
          <span className="hint">Chính</span>
          <div className="wrap">
            <Button kind="primary">
              <Icon icon={Rocket} /> Xuất
            </Button>
            <Button kind="primary" className="is-hover">
              Trỏ
            </Button>
            <Button kind="primary" className="is-focus">
              Phím
            </Button>
            <Button kind="primary" disabled>
              Tắt
            </Button>
          </div>
          <span className="hint">Thường</span>
          <div className="wrap">
            <Button>
              <Icon icon={Folder} /> Lưu
            </Button>
            <Button className="is-hover">Trỏ</Button>
            <Button className="is-focus">Phím</Button>
            <Button disabled>Tắt</Button>
          </div>
          <span className="hint">Nhẹ</span>
          <div className="wrap">
            <Button kind="ghost">
              <Icon icon={Scissors} /> Cắt (S)
            </Button>
            <Button kind="ghost" className="is-hover">
              Trỏ
            </Button>
            <Button kind="ghost" className="is-focus">
              Phím
            </Button>
            <Button kind="ghost" disabled>
              Tắt
            </Button>
          </div>
          <span className="hint">Dừng, xóa</span>
          <div className="wrap">
            <Button kind="danger">
              <Icon icon={Square} solid /> HỦY (64%)
            </Button>
            <Button kind="danger" className="is-hover">
              Trỏ
            </Button>
            <ArmedButton kind="danger" className="is-armed" onConfirm={nothing} armed="Bấm lần nữa">
              <Icon icon={Trash2} /> Xóa?
            </ArmedButton>
          </div>
          <span className="hint">Bật, bận</span>
          <div className="wrap">
            <Button aria-pressed>
              <Icon icon={FileText} /> Đang mở
            </Button>
            <Button busy>Đang viết...</Button>
          </div>
          <span className="hint">Cỡ</span>
          <div className="wrap">
            <Button size="sm">24 px</Button>
            <Button>28 px</Button>
            <Button size="lg">36 px</Button>
          </div>
        </div>
        <Button kind="dashed" wide>
          <Icon icon={Plus} /> Quét thêm bài báo vào danh sách
        </Button>
      </Sample>
      <Sample title="Nút biểu tượng" code="icon-btn">
        <div className="wrap">
          <IconButton label="Nhân bản">
            <Icon icon={Copy} />
          </IconButton>
          <IconButton label="Nhân bản" className="is-hover">
            <Icon icon={Copy} />
          </IconButton>
          <IconButton label="Nhân bản" className="is-focus">
            <Icon icon={Copy} />
          </IconButton>
          <IconButton label="Từ điển" aria-pressed>
            <Icon icon={BookA} />
          </IconButton>
          <IconButton label="Xóa" disabled>
            <Icon icon={Trash2} />
          </IconButton>
          <IconButton label="Đóng" size="sm">
            <Icon icon={X} />
          </IconButton>
        </div>
      </Sample>
    </>
  )
}

function Choices() {
  const [tab, setTab] = useState('voice')
  const [seconds, setSeconds] = useState(45)
  const [chip, setChip] = useState('all')
  const chips = [
    ['all', 'Tất cả', 24],
    ['news', 'Thời sự', 6],
    ['star', 'Yêu thích', 3],
  ] as const
  return (
    <Sample title="Tab: đổi vùng xem" code="tabs · tab">
      <Tabs
        label="Vùng xem"
        value={tab}
        onChange={setTab}
        choices={[
          {
            value: 'voice',
            label: (
              <>
                <Icon icon={Mic} /> Giọng
              </>
            ),
          },
          {
            value: 'back',
            label: (
              <>
                <Icon icon={Layers} /> Nền
              </>
            ),
          },
          {
            value: 'text',
            label: (
              <>
                <Icon icon={Type} /> Chữ <Dot on />
              </>
            ),
          },
        ]}
      />
      <Heading title="Đoạn: chọn một giá trị" code="seg · seg-item" />
      <Segments
        label="Thời lượng"
        value={seconds}
        onChange={setSeconds}
        choices={[30, 45, 60, 90, 120].map((value) => ({
          value,
          label: `${value}s`,
          disabled: value === 120,
        }))}
      />
      <Heading title="Thẻ lọc" code="chip" />
      <div className="wrap">
        {chips.map(([id, name, count]) => (
          <Chip key={id} pressed={chip === id} onClick={() => setChip(id)}>
            {id === 'star' && <Icon icon={Star} />} {name} <span className="num">{count}</span>
          </Chip>
        ))}
      </div>
    </Sample>
  )
}

const voices = [
  ['hoai-my', 'Hoài My · Miền Nam, rõ và ấm', 'Thời sự'],
  ['nam-minh', 'Nam Minh · Miền Bắc, trầm', 'Phóng sự'],
  ['thuy-duong', 'Thùy Dương · Miền Trung', 'Đời sống'],
].map(([value = '', text = '', note]) => ({ value, text, note }))

function Fields() {
  const [seconds, setSeconds] = useState(45)
  const [voice, setVoice] = useState('hoai-my')
  const [choices, setChoices] = useState(0)
  const [starred, setStarred] = useState('')
  return (
    <Sample title="Ô chữ" code="field · input">
      <Field label="Tên kênh (Badge)">
        <Input defaultValue="BẢN TIN VÙNG CAO" />
      </Field>
      <div className="halves">
        <Input placeholder="TIN NÓNG, BREAKING..." aria-label="Nhãn góc" />
        <Input className="is-hover" defaultValue="Trỏ vào" aria-label="Trỏ" />
        <Input className="is-focus" defaultValue="Đang gõ" aria-label="Đang gõ" />
        <Input defaultValue="Nguồn đang ẩn" disabled aria-label="Tắt" />
      </div>
      <Field label="Link bài viết" error="Link chưa đúng. Dán địa chỉ bắt đầu bằng https://">
        <Input invalid defaultValue="bao moi/tin-123" />
      </Field>
      <Input icon={Search} placeholder="Tìm nhanh trong 24 giọng..." aria-label="Tìm giọng" />
      <Heading title="Ô nhiều dòng" code="textarea" />
      <TextArea
        rows={2}
        aria-label="Lời đọc"
        defaultValue="Từ bốn giờ sáng, hàng trăm du khách đã giữ chỗ ngắm mây trên đỉnh Lảo Thẩn."
      />
      <Heading title="Số, danh sách" code="number · select · picker" />
      <div className="line">
        <NumberField label="Giây" value={seconds} onCommit={setSeconds} min={1} max={600} unit="s" />
        <Select className="grow" aria-label="Văn phong">
          <option>Tin tức</option>
          <option>Phóng sự</option>
        </Select>
        <Select className="grow" aria-label="Tắt" disabled>
          <option>1080P</option>
        </Select>
      </div>
      <Picker
        label="Giọng đọc"
        value={voice}
        options={voices.map((option) => ({
          ...option,
          buttons: (
            <IconButton
              size="sm"
              label={`Yêu thích ${option.value}`}
              aria-pressed={starred === option.value}
              onClick={() => setStarred(option.value)}
            >
              <Icon icon={Star} />
            </IconButton>
          ),
        }))}
        tellsAgain
        onChange={(next) => {
          setVoice(next)
          setChoices(choices + 1)
        }}
        search={['Tìm nhanh...', 'Xóa tìm kiếm']}
        nothing="Không có giọng này"
      >
        ♀ <span className="cut">{voices.find((one) => one.value === voice)?.text}</span>
      </Picker>
      <span className="hint num">Đã chọn {choices} lần</span>
    </Sample>
  )
}

function Sliders() {
  const [size, setSize] = useState(40)
  const [isOn, setOn] = useState(true)
  const [hasSubtitles, setSubtitles] = useState(true)
  const [hasQuestion, setQuestion] = useState(false)
  const [color, setColor] = useState('#FACC15')
  const colors = {
    Vàng: '#FACC15',
    Trắng: '#FFFFFF',
    'Xanh ngọc': '#22D3EE',
    'Xanh lá': '#4ADE80',
    'Hồng đỏ': '#F43F5E',
  }
  return (
    <Sample title="Thanh trượt" code="slider · slider-value">
      <SliderRow
        label="Cỡ chữ"
        min={0}
        max={100}
        value={size}
        onChange={setSize}
        steps={['Giảm', 'Tăng']}
        shown={`${size + 4} px`}
      />
      <div className="line">
        <span className="field-label">Phím</span>
        <Slider label="Phím" className="is-focus" min={0} max={100} value={70} onChange={nothing} />
        <SliderValue>70%</SliderValue>
      </div>
      <div className="line">
        <span className="field-label">Tắt</span>
        <Slider label="Tắt" min={0} max={100} value={25} onChange={nothing} disabled />
        <SliderValue>25%</SliderValue>
      </div>
      <Heading title="Công tắc, ô chọn" code="toggle · check" />
      <div className="wrap">
        <Toggle label="Bật" checked={isOn} onChange={setOn} />
        <Toggle label="Tắt" checked={!isOn} onChange={(on) => setOn(!on)} />
        <Toggle label="Phím" className="is-focus" checked onChange={nothing} />
        <Toggle label="Không dùng được" checked onChange={nothing} disabled />
      </div>
      <Checkbox checked={hasSubtitles} onChange={setSubtitles}>
        Xuất kèm tệp phụ đề rời (.SRT)
      </Checkbox>
      <Checkbox checked={hasQuestion} onChange={setQuestion}>
        Chèn câu hỏi mời bình luận ở cảnh kết (CTA)
      </Checkbox>
      <Checkbox checked onChange={nothing} disabled>
        Đang khóa trong lúc xuất hàng loạt
      </Checkbox>
      <Heading title="Màu" code="swatch · color-field" />
      <div className="wrap">
        {Object.entries(colors).map(([name, value]) => (
          <Swatch
            key={name}
            label={name}
            color={value}
            pressed={value === color}
            onClick={() => setColor(value)}
          />
        ))}
        <ColorField className="push" label="Màu chữ nhấn" value={color} onChange={setColor} />
      </div>
      <ColorSwatchRow
        label="Màu chữ"
        value={color}
        swatches={Object.values(colors)}
        onChange={setColor}
        other={['Khác', 'Chọn mã màu tùy chỉnh']}
      />
    </Sample>
  )
}

function Status() {
  return (
    <Sample title="Nhãn trạng thái" code="badge · pill · dot">
      <div className="wrap" style={{ gap: 4 }}>
        <Badge>CHỜ</Badge>
        <Badge tone="accent">VIẾT KB</Badge>
        <Badge tone="info">LỒNG TIẾNG</Badge>
        <Badge tone="warn">RENDER</Badge>
        <Badge tone="ok">XONG</Badge>
        <Badge tone="error">LỖI</Badge>
      </div>
      <div className="wrap">
        <Pill>
          <Dot on /> SUB: BẬT
        </Pill>
        <Pill>
          <Dot /> SUB: TẮT
        </Pill>
        <Pill warn>
          <Icon icon={KeyRound} /> API Key 0
        </Pill>
      </div>
      <Heading title="Tiến độ" code="progress" />
      <Progress label="Đang xuất" value={64} />
      <Progress label="Đã xuất" value={100} tone="ok" />
      <Progress label="Lỗi" value={30} tone="error" />
      <Heading title="Ghi chú" code="note" />
      <Note>Nhạc chỉ chèn ở phần thoại.</Note>
      <Note tone="ok">
        Đã xuất xong{' '}
        <Button size="sm" className="push">
          Mở MP4
        </Button>
      </Note>
      <Note tone="warn">Bỏ qua 2 dòng chưa đúng định dạng link.</Note>
      <Note tone="error">Trang nguồn không trả lời. Thử lại sau ít phút.</Note>
    </Sample>
  )
}

function Cards() {
  const [card, setCard] = useState(0)
  const cards = [
    ['Bản Tin 2 Pha', 'Bìa mờ dần → Video rộng', ''],
    ['Tiêu Đề Đáy', 'Giữ chữ nửa dưới suốt video', ''],
    ['Trỏ vào', 'Nền sáng hơn một bậc', 'is-hover'],
    ['Bàn phím', 'Viền cam bên ngoài', 'is-focus'],
  ]
  return (
    <Sample title="Thẻ chọn" code="card">
      <div className="halves">
        {cards.map(([title, help, state], index) => (
          <Card key={title} pressed={card === index} className={state} onClick={() => setCard(index)}>
            <span className="card-title">{title}</span>
            <span className="hint">{help}</span>
          </Card>
        ))}
      </div>
      <Heading title="Dòng danh sách" code="row" />
      <div>
        <Row selected>
          ♀ <span className="cut">Hoài My</span>
          <Badge className="push">Thời sự</Badge>
          <Icon icon={Check} />
        </Row>
        <Row className="is-hover">
          ♂ <span className="cut">Nam Minh</span>
          <IconButton size="sm" className="push" label="Nghe thử giọng">
            <Icon icon={Play} />
          </IconButton>
        </Row>
        <Row className="num">
          #1: AIza••••••9xQ2{' '}
          <Badge tone="ok" className="push">
            OK · 212ms
          </Badge>
        </Row>
        <Row className="num">
          #2: AIza••••••k7Lm{' '}
          <Badge tone="warn" className="push">
            Hết lượt (429)
          </Badge>
        </Row>
        <Row off>
          Zalo → Da lô <span className="hint push">Đang tắt</span>
        </Row>
      </div>
    </Sample>
  )
}

function Sections() {
  const [open, setOpen] = useState(true)
  const [other, setOther] = useState(false)
  return (
    <section className="sample" style={{ padding: 0, gap: 0 }}>
      <FoldingSection
        icon={Captions}
        heading={
          <>
            Phụ Đề Tự Động (Karaoke & .SRT) <Badge tone="ok">BẬT</Badge>
          </>
        }
        open={open}
        onToggle={setOpen}
      >
        <span className="hint">Mục đang mở. Cả dòng tiêu đề là nút.</span>
      </FoldingSection>
      <FoldingSection icon={Stamp} heading="Thông Tin Kênh & Màu Chữ" open={other} onToggle={setOther}>
        <span className="hint">Mục vừa mở.</span>
      </FoldingSection>
      <Section target style={{ border: 0 }}>
        <span className="hint">is-target: mục vừa được chọn trên khung hình (1,6 giây)</span>
      </Section>
    </section>
  )
}

function Layered() {
  const [isOpen, setOpen] = useState(false)
  const [isListOpen, setListOpen] = useState(false)
  const [text, setText] = useState('')
  const opener = useRef<HTMLButtonElement>(null)
  return (
    <>
      <Sample title="Gợi ý, trình đơn" code="tooltip · menu">
        <div className="wrap">
          <Tooltip text="Cắt đôi cảnh đang chọn tại vị trí phát" shortcut="S">
            <Button>Gợi ý</Button>
          </Tooltip>
          <MenuButton label="Cảnh" trigger={(props) => <Button {...props}>Trình đơn</Button>}>
            <MenuItem icon={Copy} shortcut="Ctrl+D">
              Nhân bản cảnh
            </MenuItem>
            <MenuItem icon={Check} checked>
              Phát lần lượt
            </MenuItem>
            <MenuItem icon={Scissors} disabled>
              Cắt đôi
            </MenuItem>
            <MenuRule />
            <MenuItem icon={Trash2} danger>
              Xóa cảnh
            </MenuItem>
          </MenuButton>
          <Button ref={opener} onClick={() => setOpen(true)}>
            Hộp thoại
          </Button>
          <Button onClick={() => setListOpen(true)}>Cửa sổ rộng</Button>
        </div>
      </Sample>
      <Sample title="Thông báo" code="toast">
        <Toast title="Thông báo" closeLabel="Đóng thông báo" onClose={nothing} style={{ width: 'auto' }}>
          Đã khôi phục phiên làm việc trước: 8 bài hàng loạt · 10 cảnh.
        </Toast>
        <Toast
          tone="ok"
          title="Hoàn tất"
          closeLabel="Đóng thông báo"
          onClose={nothing}
          style={{ width: 'auto' }}
        >
          Đã xuất MP4 (51.6s • h264_nvenc) kèm .SRT!
        </Toast>
        <Toast
          tone="error"
          title="Lỗi"
          closeLabel="Đóng thông báo"
          onClose={nothing}
          style={{ width: 'auto' }}
        >
          Lỗi Export: ổ D: hết chỗ trống.
        </Toast>
      </Sample>
      {isOpen && (
        <Dialog
          title="Cấu Hình Gemini AI"
          icon={KeyRound}
          closeLabel="Đóng"
          onClose={() => setOpen(false)}
          foot={
            <>
              <Button kind="ghost" onClick={() => setOpen(false)}>
                Đóng
              </Button>
              <Button kind="primary">Lưu & Bật AI Online</Button>
            </>
          }
        >
          <Field label="Nhập Gemini API Key hợp lệ của bạn:">
            <TextArea
              mono
              rows={2}
              placeholder="AIza..."
              data-autofocus
              value={text}
              onChange={(event) => setText(event.target.value)}
            />
          </Field>
          <Picker label="Giọng đọc" value="nam-minh" options={voices} onChange={nothing} />
        </Dialog>
      )}
      {isListOpen && (
        <Dialog
          title="Kho ứng dụng"
          icon={Layers}
          head={<Input icon={Search} placeholder="Tìm..." aria-label="Tìm" />}
          width={900}
          height={520}
          belowTopBar
          closesOutside
          closesOnEscape={false}
          closeButton="disabled"
          closeLabel="Đóng"
          onClose={() => setListOpen(false)}
        >
          <span className="hint">Cao như nhau dù ít hay nhiều. Bấm ra ngoài để đóng.</span>
        </Dialog>
      )}
    </>
  )
}

function Page() {
  return (
    <>
      <header className="line" style={{ marginBottom: 16 }}>
        <h1 className="dialog-title">Bộ điều khiển của studio</h1>
        <nav className="line">
          {Object.entries({ dark: 'Tối', light: 'Sáng', cream: 'Kem' }).map(([theme, name]) => (
            <a key={theme} className="btn btn-ghost" href={`?theme=${theme}`}>
              {name}
            </a>
          ))}
        </nav>
      </header>
      <main className="sheet">
        <Buttons />
        <Choices />
        <Fields />
        <Sliders />
        <Status />
        <Cards />
        <Sections />
        <Layered />
        <Sample title="Trống, thả tệp" code="empty · drop-zone">
          <Empty icon={Radar} heading="Quét tin báo tự động hoặc dán link bài viết" onClick={nothing}>
            Mỗi bài báo đều có nút <b>Kịch bản</b> riêng.
          </Empty>
          <Empty icon={Upload} heading="Thả để thêm 3 video" over />
          <Heading title="Đang tải" code="skeleton · spinner" />
          <div className="line">
            <Skeleton style={{ width: 44, height: 44 }} />
            <span className="stack grow">
              <Skeleton style={{ width: '80%' }} />
              <Skeleton style={{ width: '50%' }} />
            </span>
            <Spinner />
          </div>
        </Sample>
      </main>
    </>
  )
}

startFirstClickRule()
document.documentElement.dataset.theme = new URLSearchParams(location.search).get('theme') ?? 'dark'
createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <Page />
  </StrictMode>,
)
