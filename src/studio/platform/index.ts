export { saveBeforeClose } from './closing.ts'
export { installPlatform } from './install.ts'
export { toPageAddress } from './page-address.ts'
