/** The box of a cell in a grid. Only a browser needs more than the plain one. */
export { LiveInput as CellInput } from './LiveInput';
