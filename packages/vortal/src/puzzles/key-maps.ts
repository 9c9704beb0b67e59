/** Which move each key of a keyboard makes, by the key's code. */
import { Move, Pause } from '../notation/alg.ts';

/**
 * Codes name a key's physical position, so the moves stay in place under another keyboard layout.
 */
export type KeyMapping = Readonly<Record<string, Move | Pause>>;

/**
 * The order of the columns is what `keyMapping` counts by, so a new column goes at the end.
 */
type MovesOfKey = readonly [cube: string, bigCube: string, fto: string, megaminx: string];

const movesOfKeys: Readonly<Record<string, MovesOfKey>> = {
  KeyI: ['R', 'R', 'R', 'R'],
  KeyK: ["R'", "R'", "R'", "R'"],
  KeyW: ['B', 'B', 'B', 'B'],
  KeyO: ["B'", "B'", "B'", "B'"],
  KeyS: ['D', 'D', 'D', 'FR'],
  KeyL: ["D'", "D'", "D'", "FR'"],
  KeyD: ['L', 'L', 'L', 'L'],
  KeyE: ["L'", "L'", "L'", "L'"],
  KeyJ: ['U', 'U', 'U', 'U'],
  KeyF: ["U'", "U'", "U'", "U'"],
  KeyH: ['F', 'F', 'F', 'F'],
  KeyG: ["F'", "F'", "F'", "F'"],
  KeyC: ['l', 'l', 'l', 'Lw'],
  KeyR: ["l'", "l'", "l'", "Lw'"],
  KeyU: ['r', 'r', 'r', 'Rw'],
  KeyM: ["r'", "r'", "r'", "Rw'"],
  KeyX: ['d', 'd', 'd', 'd'],
  Comma: ["d'", "d'", "d'", "d'"],
  KeyT: ['x', 'x', "Lv'", 'Rv'],
  KeyY: ['x', 'x', 'Rv', 'Rv'],
  KeyV: ["x'", "x'", 'Lv', "Rv'"],
  KeyN: ["x'", "x'", "Rv'", "Rv'"],
  Semicolon: ['y', 'y', 'Uv', 'y'],
  KeyA: ["y'", "y'", "Uv'", "y'"],
  KeyP: ['z', 'z', "BR'", 'Fv'],
  KeyQ: ["z'", "z'", 'BL', "Fv'"],
  KeyZ: ["M'", "m'", "BL'", "2L'"],
  KeyB: ['M', 'm', 'T', '2R'],
  Period: ["M'", "m'", 'BR', "2R'"],
};

/**
 * Each map gets its own Move objects, and the pause on Backquote is added to all of them.
 */
const keyMapping = (column: 0 | 1 | 2 | 3): KeyMapping => ({
  ...Object.fromEntries(Object.entries(movesOfKeys).map(([code, moves]) => [code, new Move(moves[column])])),
  Backquote: new Pause(),
});

export const cubeKeyMapping = keyMapping(0);
export const bigCubeKeyMapping = keyMapping(1);
/**
 * Face moves replace some rotations here: KeyP gives `BR'` where the cubes have `z`.
 */
export const ftoKeyMapping = keyMapping(2);
/**
 * KeyS turns `FR`, where the other maps have `D`.
 */
export const megaminxKeyMapping = keyMapping(3);
