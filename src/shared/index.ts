export * from './bridge.ts'
export type * from './records/index.ts'
