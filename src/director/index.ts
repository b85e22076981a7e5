export { createDirector, type Director } from './director.ts'
