/**
 * A path as it stands between single quotes in an ffmpeg filter. An apostrophe is read twice, by the
 * graph and by the filter's options, so it leaves the quotes and comes back escaped for both.
 */
export function escapeFfmpegFilterPath(path: string): string {
  return path.replaceAll('\\', '/').replaceAll(':', '\\:').replaceAll("'", "'\\\\\\''")
}
