import { firstExecutable, onSearchPath } from './search-path.ts'

/** Where the browsers of the Chromium family usually lie, the best choice first. */
export function browserCandidates(platform: NodeJS.Platform, env: NodeJS.ProcessEnv): string[] {
  if (platform === 'win32') {
    const roots = [env.LOCALAPPDATA, env.PROGRAMFILES, env['PROGRAMFILES(X86)']].filter((root) => !!root)
    const programs = [
      'Google\\Chrome\\Application\\chrome.exe',
      'Microsoft\\Edge\\Application\\msedge.exe',
      'Chromium\\Application\\chrome.exe',
      'BraveSoftware\\Brave-Browser\\Application\\brave.exe',
    ]
    return programs.flatMap((program) => roots.map((root) => `${root}\\${program}`))
  }
  if (platform === 'darwin') {
    const apps = ['Google Chrome', 'Microsoft Edge', 'Chromium', 'Brave Browser']
    return apps.flatMap((app) =>
      ['/Applications', `${env.HOME}/Applications`].map((root) => `${root}/${app}.app/Contents/MacOS/${app}`),
    )
  }
  const names = [
    'google-chrome-stable',
    'google-chrome',
    'microsoft-edge-stable',
    'microsoft-edge',
    'chromium',
    'chromium-browser',
    'brave-browser',
  ]
  return names.flatMap((name) => [...onSearchPath(name, env), `/usr/bin/${name}`, `/snap/bin/${name}`])
}

/** The browser that shows the studio, or nothing when the machine has none. */
export function findBrowser(): string | undefined {
  return firstExecutable(browserCandidates(process.platform, process.env))
}
