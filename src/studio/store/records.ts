export { changeById, changeEach, holdsSame, keepSame, patched } from '../../shared/index.ts'
