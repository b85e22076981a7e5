export function findVoicesPython(): [string, ...string[]] | undefined
