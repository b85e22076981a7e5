// Comes before the studio: unless its address says `?new`, the terms have been accepted.
if (!new URLSearchParams(location.search).has('new')) {
  const acceptance = { accepted: true, version: '2026-11-26-v1', acceptedAt: new Date().toISOString() }
  localStorage.setItem('lumetra.legal.accepted.v1', JSON.stringify(acceptance))
}
