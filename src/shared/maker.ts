/** The maker's web domain. */
export const MAKER_DOMAIN = 'vantorelisk.example'
