export { changeById, changeEach, holdsSame, keepSame, patched, pick } from '../../shared/index.ts'
