/** Transitions between scenes, used in turn; ffmpeg's names. */
export const BROADCAST_XFADE_TRANSITIONS: readonly string[] = Object.freeze([
  'fade',
  'zoomin',
  'slideleft',
  'smoothup',
  'smoothdown',
  'fadeblack',
  'smoothleft',
  'wiperight',
  'slideup',
  'smoothright',
  'circleopen',
  'diagtl',
])
