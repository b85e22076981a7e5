export function removeUnusedFiles(packages: string): void
