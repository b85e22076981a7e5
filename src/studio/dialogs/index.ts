// The dialogs of the whole studio. Each stays mounted and shows itself while its flag in the store is set, so that
// what it was busy with goes on behind the scenes.
import './dialogs.css'

export { ECOSYSTEM_APPS } from './catalogue/apps.ts'
export { EcosystemStoreModal } from './catalogue/ecosystem-store-modal.tsx'
export { PronunciationDictModal } from './dictionary/pronunciation-dict-modal.tsx'
export { HelpGuideModal } from './guide/help-guide-modal.tsx'
export { ApiKeyModal } from './keys/api-key-modal.tsx'
export { LanguageSwitch } from './language-switch.tsx'
export { LegalTermsModal } from './terms/legal-terms-modal.tsx'
export { SystemUpdateModal } from './updates/system-update-modal.tsx'
