export { downloadRemoteImage } from './download-picture.ts'
export {
  areFingerprintsVisuallyDuplicate,
  deduplicateMediaAssets,
  probeAndAcceptUniqueImage,
} from './duplicate-pictures.ts'
export { getHarvestDirForJob } from './harvest-folders.ts'
export type { HarvestServices } from './harvest-services.ts'
export { computeImageFingerprint, type ImageFingerprint } from './image-fingerprint.ts'
export {
  isCleanEditorialImageUrl,
  isTinyThumbnailOrAvatarUrl,
  TRUSTED_EDITORIAL_PHOTO_DOMAINS_REGEX,
} from './picture-addresses.ts'
export { pictureInput } from './picture-files.ts'
export { createIntake, type Intake } from './start.ts'
