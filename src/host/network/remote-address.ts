import { BlockList, isIP, isIPv4, isIPv6 } from 'node:net'

/*
 * Which addresses of the network the program may ask. One table of ranges judges hosts as they are written
 * and, when a connection is made, the addresses that a name stands for.
 */

const BLOCKED_IPV4: readonly [network: string, bits: number][] = [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.168.0.0', 16],
  ['100.64.0.0', 10],
]
/**
 * Loopback and old embedded IPv4 forms, unique-local, link-local and site-local; then tunnels and translators that
 * can carry an IPv4 address of the user's own network.
 */
const BLOCKED_IPV6: readonly [network: string, bits: number][] = [
  ['::', 96],
  ['fc00::', 7],
  ['fe80::', 10],
  ['fec0::', 10],
  ['64:ff9b:1::', 48],
  ['2001::', 32],
  ['::ffff:0:0:0', 96],
]

/** The prefix under which a public IPv4 address has IPv6 addresses of its own. */
function sixToFour(network: string): string {
  const [a = 0, b = 0, c = 0, d = 0] = network.split('.').map(Number)
  return `2002:${(a * 256 + b).toString(16)}:${(c * 256 + d).toString(16)}::`
}

const blocked = new BlockList()
for (const [network, bits] of BLOCKED_IPV4) {
  blocked.addSubnet(network, bits, 'ipv4')
  // The same network as a translating router of an IPv6-only provider writes it.
  blocked.addSubnet(`64:ff9b::${network}`, 96 + bits, 'ipv6')
  blocked.addSubnet(sixToFour(network), 16 + bits, 'ipv6')
}
for (const [network, bits] of BLOCKED_IPV6) blocked.addSubnet(network, bits, 'ipv6')

/** Whether an IPv4 address with these two first numbers lies in the user's own network. */
export function isBlockedIpv4Tuple(first: number, second: number): boolean {
  return blocked.check(`${first}.${second}.0.1`, 'ipv4')
}

/** Whether an IP address lies in the user's own network; what is no address counts as such. */
export function isBlockedIpAddress(address: string): boolean {
  const bare = address.replace(/%.*$/, '')
  return isIP(bare) === 0 || blocked.check(bare, isIPv4(bare) ? 'ipv4' : 'ipv6')
}

/** Whether a host, as the URL parser writes it, must not be asked; names are not looked up here. */
export function isPrivateOrBlockedHost(host: string): boolean {
  const name = host
    .toLowerCase()
    .replace(/^\[/, '')
    .replace(/\]$/, '')
    .replace(/%.*$/, '')
    .replace(/\.+$/, '')
  if (name === '' || /(?:^|\.)(?:localhost|local)$/.test(name)) return true
  if (/^(?:0x[0-9a-f]+|\d+)$/.test(name)) return true
  if (isIPv4(name) || isIPv6(name)) return isBlockedIpAddress(name)
  return name.includes(':')
}

/** The host as it was typed, before the URL parser made an address out of numbers. */
function typedHost(text: string): string {
  const authority = /^[a-z]+:[/\\]*([^/\\?#]*)/i.exec(text.replace(/[\t\r\n]/g, ''))?.[1] ?? ''
  return authority.replace(/^.*@/, '').replace(/:\d*$/, '').replace(/\.$/, '')
}

/** The parsed address when the program may ask it, otherwise nothing. */
export function validateSafeRemoteUrl(raw: unknown): URL | undefined {
  const text = String(raw ?? '').trim()
  const url = URL.parse(text)
  if (!url || (url.protocol !== 'http:' && url.protocol !== 'https:')) return undefined
  if (isPrivateOrBlockedHost(url.hostname)) return undefined
  // One long number, hexadecimal or shortened forms: nobody writes a news site like that.
  if (isIPv4(url.hostname) && typedHost(text) !== url.hostname) return undefined
  return url
}
