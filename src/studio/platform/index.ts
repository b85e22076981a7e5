export { installPlatform, saveBeforeClose } from './install.ts'
export { toPageAddress } from './page-address.ts'
