import type { BrandKit } from '../records/index.ts'
import { DEFAULT_BOUNCING_TEXT_CONFIG } from './defaults.ts'

/** What the wandering text says: the channel's name, until the user types another text. */
export const wanderingTextOf = (typed: string, kit: Partial<Pick<BrandKit, 'channelBadge'>> = {}): string =>
  typed === DEFAULT_BOUNCING_TEXT_CONFIG.content ? kit.channelBadge?.trim() || typed : typed
