// Comes before the studio: with `?new` in its address it opens as on the first day, otherwise the terms are accepted.
export const isNew = new URLSearchParams(location.search).has('new')

if (!isNew) {
  const acceptance = { accepted: true, version: '2026-11-26-v1', acceptedAt: new Date().toISOString() }
  localStorage.setItem('lumetra.legal.accepted.v1', JSON.stringify(acceptance))
}
