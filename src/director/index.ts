export { createDirector, type Director } from './director.ts'
export type { DirectorServices } from './services.ts'
