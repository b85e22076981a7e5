/*
 * Draws the update dialog from two sources: the store has the versions, the open flag and the
 * running exports, and useUpdateInstall has the state of the check and of the installation. A
 * check that succeeds puts its finding into the store, and that finding decides whether the big
 * button checks again or installs. During an installation the dialog offers no closing, while
 * progress events move the bar and tick the steps. A running export blocks the installation, but
 * not the check.
 */
import { CircleCheck, Download, Eye, RefreshCw, ShieldCheck, Sparkles } from 'lucide-react'
import { MAKER_DOMAIN } from '../../../shared/index.ts'
import { useLumetraStore } from '../../store/index.ts'
import {
  Badge,
  Button,
  classes,
  Dialog,
  Dot,
  Icon,
  LumetraLogo,
  Note,
  openWebPage,
  Progress,
} from '../../ui/index.ts'
import { useUpdateInstall } from './update-install.ts'

/** The steps of an update, and the percentage at which each is done. */
const STEPS = [
  [78, 'Tải gói nâng cấp từ CDN tốc độ cao'],
  [88, 'Kiểm định chữ ký & toàn vẹn SHA-256'],
  [96, 'Cập nhật lõi, dọn file .exe cũ & giữ 100% dự án, API Key'],
  [100, 'Khởi động lại Lumetra PRO hoàn chỉnh'],
] as const

/** The running and the newest version, and the way from one to the other. In Vietnamese only. */
export function SystemUpdateModal() {
  const isOpen = useLumetraStore((studio) => studio.isUpdateModalOpen)
  const setOpen = useLumetraStore((studio) => studio.setUpdateModalOpen)
  const appVersion = useLumetraStore((studio) => studio.appVersion)
  // Without a finding the card for the newest version shows the running one, with no colour. With
  // one it is marked as a warning if there is an update and as fine if not.
  const found = useLumetraStore((studio) => studio.updateInfo)
  // True for a single export as well as for a batch run. install does not look at this itself, so
  // the disabled button is what keeps the two apart.
  const isExporting = useLumetraStore((studio) => studio.isRendering || studio.isBatchRunning)
  // Called before the return below, so the hook keeps its listener and its progress while nothing
  // is drawn, and a dialog opened again shows how far the installation is.
  const { isChecking, isInstalling, progress, error, check, install } = useUpdateInstall()
  if (!isOpen) return null

  // Only flips the flag in the store; a check that is under way goes on and still delivers its
  // finding.
  const close = () => setOpen(false)
  // The comparison turns a missing finding into false. TypeScript also narrows `found` through
  // this constant, which is why found.latestVersion needs no `?.` where hasUpdate holds.
  const hasUpdate = found?.hasUpdate === true
  // No progress counts as 0. At 80 the step that ends at 78 is ticked and the other three stay
  // pale. The bar is never drawn below 4, so that its start can be seen, while the figure beside
  // it tells the true percentage.
  const percent = progress?.percent ?? 0
  const home = `https://${MAKER_DOMAIN}`
  return (
    <Dialog
      title={hasUpdate ? `Lumetra PRO v${found.latestVersion}` : 'Lumetra PRO — Kiểm Tra Phiên Bản'}
      aria-labelledby={undefined}
      aria-label="Cập nhật hệ thống Lumetra PRO"
      width={490}
      belowTopBar
      closesOnEscape={false}
      closesOutside={!isInstalling}
      closeButton={isInstalling ? 'none' : undefined}
      closeLabel="Đóng"
      onClose={close}
      foot={
        <>
          <span className="line hint dialog-remark">
            <Icon icon={Sparkles} /> <span className="cut">Tự xóa .exe cũ • Tin nhanh, hình chuẩn</span>
          </span>
          <Button size="sm" kind="ghost" onClick={() => openWebPage(home)}>
            {MAKER_DOMAIN} ↗
          </Button>
        </>
      }
    >
      <div className="line">
        <span className="update-logo">
          <LumetraLogo size="lg" />
          <span className="update-eye" title="Vantorelisk">
            <Icon icon={Eye} />
          </span>
        </span>
        <span className="stack">
          <b className="dialog-heading">VANTORELISK</b>
          <Badge tone="accent">
            <Dot on /> TỰ ĐỘNG CẬP NHẬT 1-CLICK
          </Badge>
        </span>
      </div>
      <div className="halves">
        <div className="card">
          <span className="hint">Phiên bản hiện tại</span>
          <b className="update-version">v{appVersion}</b>
        </div>
        <div className="card">
          <span className="hint">Bản mới nhất</span>
          <b className={classes('update-version', found && (hasUpdate ? 'is-warn' : 'is-ok'))}>
            v{found?.latestVersion ?? appVersion}
          </b>
        </div>
      </div>
      {error && <Note tone="error">{error}</Note>}
      {found?.releaseNotes && <p className="card selectable update-notes">{found.releaseNotes}</p>}
      {progress && (
        <div className="stack">
          <div className="line">
            <span className="cut grow">{progress.message}</span>
            <b className="num">{percent}%</b>
          </div>
          <Progress
            label="Đang cập nhật"
            value={Math.max(4, percent)}
            tone={progress.stage === 'error' ? 'error' : undefined}
          />
          <ol className="update-steps">
            {STEPS.map(([doneAt, label]) => (
              <li key={doneAt} className={classes('line', percent < doneAt && 'hint')}>
                <Icon icon={CircleCheck} className={percent >= doneAt ? 'is-ok' : undefined} /> {label}
              </li>
            ))}
          </ol>
        </div>
      )}
      {found && !hasUpdate && !isInstalling && !error && (
        <div className="note note-ok">
          <Icon icon={ShieldCheck} /> Bạn đang sử dụng phiên bản Lumetra PRO mới nhất (v{appVersion}).
        </div>
      )}
      {hasUpdate && isExporting && !isInstalling && (
        <Note tone="warn">Đang xuất video. Hãy cập nhật sau khi xuất xong.</Note>
      )}
      {hasUpdate ? (
        <Button kind="primary" size="lg" wide busy={isInstalling} disabled={isExporting} onClick={install}>
          {isInstalling ? (
            `Đang cập nhật (${percent}%)...`
          ) : (
            <>
              <Icon icon={Download} /> {`Cập Nhật Ngay v${found.latestVersion}`}
            </>
          )}
        </Button>
      ) : (
        <Button size="lg" wide busy={isChecking} onClick={check}>
          {!isChecking && <Icon icon={RefreshCw} />}
          {isChecking ? 'Đang kiểm tra...' : 'Kiểm tra phiên bản mới'}
        </Button>
      )}
    </Dialog>
  )
}
