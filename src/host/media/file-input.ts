/**
 * The formats that the studio takes, as ffmpeg names them. It goes by a file's content and not by its name, and knows
 * formats that are lists of other files: such a "photo" would show any clip of this computer.
 */
const TAKEN_FORMATS = [
  ...['mov', 'webm', 'mpegts', 'mpeg', 'mpegvideo', 'avi', 'flv', 'asf'],
  ...['ogg', 'wav', 'mp3', 'aac', 'flac'],
  ...['image2', 'gif', 'apng', 'png_pipe', 'jpeg_pipe', 'webp_pipe', 'bmp_pipe', 'tiff_pipe', 'jpegxl_pipe'],
].join(',')

/** The options before a file that comes from outside, for ffmpeg and ffprobe. */
export const INPUT_OPTIONS: readonly string[] = ['-format_whitelist', TAKEN_FORMATS]

/** The arguments with which ffmpeg and ffprobe open a file that comes from outside. */
export const fileInput = (path: string): string[] => [...INPUT_OPTIONS, '-i', path]
