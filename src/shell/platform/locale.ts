/**
 * The variable that children need so that they understand Vietnamese names. Without a locale, as in a container or
 * a service, Chromium can't use a profile folder with such letters, and zenity refuses such titles.
 */
export function utf8Locale(platform: NodeJS.Platform, env: NodeJS.ProcessEnv): { LC_ALL?: string } {
  const locale = env.LC_ALL || env.LC_CTYPE || env.LANG || ''
  return platform !== 'linux' || /utf-?8/i.test(locale) ? {} : { LC_ALL: 'C.UTF-8' }
}
