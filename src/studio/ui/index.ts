// The control kit: the only buttons, fields and boxes of the studio.
import './tokens.css'
import './kit.css'
import './floating.css'

export {
  ArmedButton,
  type ArmedButtonProps,
  Button,
  type ButtonProps,
  IconButton,
  type IconButtonProps,
} from './button.tsx'
export { Chip, type Choice, Segments, Tabs } from './choices.tsx'
export { classes } from './classes.ts'
export { ColorField, ColorSwatchRow, plainColorOr, Swatch } from './colours.tsx'
export { Card, Empty, Fold, FoldingSection, Row, Section } from './containers.tsx'
export { Dialog, DialogFrame, type DialogProps } from './dialog.tsx'
export { startFirstClickRule } from './double-click.ts'
export { Field, Input, SearchInput, Select, TextArea } from './field.tsx'
export { followPointer } from './follow-pointer.ts'
export { Icon, type IconProps } from './icon.tsx'
export { type PlaceRule, placeBeside } from './layer.ts'
export { LumetraLogo } from './lumetra-logo.tsx'
export { Menu, MenuButton, MenuItem, MenuRule } from './menu.tsx'
export { NumberField } from './number-field.tsx'
export { Divider, Panel, PanelBody, PanelFoot, PanelHead, Rail, Toolbar, ToolbarGroup } from './panel.tsx'
export { Picker, type PickerOption } from './picker.tsx'
export { Popover } from './popover.tsx'
export { isFieldKey, isShortcutBlocked, openDialogs } from './shortcuts.ts'
export { SliderRow, type SliderRowProps } from './slider-row.tsx'
export { Badge, type BadgeProps, Dot, Note, Pill, Progress, Skeleton, Spinner } from './status.tsx'
export { Thumbnail, type ThumbnailProps } from './thumbnail.tsx'
export { Toast, type ToastProps } from './toast.tsx'
export { Checkbox, Slider, SliderValue, Toggle } from './toggles.tsx'
export { Tooltip } from './tooltip.tsx'
export { useIsVisible } from './use-is-visible.ts'
export { openWebPage } from './web-page.ts'
