import { inject } from 'vitest'

declare module 'vitest' {
  export interface ProvidedContext {
    /** The address under which every test finds the studio's sources and its kit of controls. */
    pageServer: string
  }
}

/** The address of the one server of pages that all tests share. */
export const pageServer = (): string => inject('pageServer')
