import { Component, type ReactNode } from 'react'
import { useUiLang } from '../store/index.ts'
import { Button, Note } from '../ui/index.ts'

function Failure({ onRetry }: { onRetry: () => void }) {
  const { t } = useUiLang()
  return (
    <Note tone="error" className="region-failure">
      {t(
        'Phần này của cửa sổ vừa gặp lỗi. Dự án của bạn vẫn được giữ nguyên.',
        'This part of the window has failed. Your project is unharmed.',
      )}
      <Button size="sm" className="push" onClick={onRetry}>
        {t('Mở lại', 'Reopen')}
      </Button>
    </Note>
  )
}

/** Keeps a fault in one region from taking the others down with it. */
export class RegionBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override render() {
    return this.state.hasFailed ? (
      <Failure onRetry={() => this.setState({ hasFailed: false })} />
    ) : (
      this.props.children
    )
  }
}
