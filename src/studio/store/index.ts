export type * from './actions.ts'
export type * from './state.ts'
