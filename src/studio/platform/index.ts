export { saveBeforeClose } from './closing.ts'
export { isFileGone, useIsFileGone } from './gone-files.ts'
export { installPlatform } from './install.ts'
export { toPageAddress } from './page-address.ts'
