/** The 24 ways to hold a cube, and which events can be trained in several of them. */
import { isTrainingEvent } from './timer-events.ts';

export interface CubeOrientation {
  /** The rotation that leads there from the usual one. */
  readonly value: string;
  /** The faces that are then on top and in front. */
  readonly faces: string;
  readonly label: string;
}

// biome-ignore format: one row a face on top
const rows = [
  ['', 'UF'], ['y', 'UR'], ['y2', 'UB'], ["y'", 'UL'],
  ['z2', 'DF'], ['z2 y', 'DL'], ['z2 y2', 'DB'], ["z2 y'", 'DR'],
  ["z'", 'RF'], ["z' y", 'RD'], ["z' y2", 'RB'], ["z' y'", 'RU'],
  ['z', 'LF'], ['z y', 'LU'], ['z y2', 'LB'], ["z y'", 'LD'],
  ["x'", 'BU'], ["x' y", 'BR'], ["x' y2", 'BD'], ["x' y'", 'BL'],
  ['x', 'FD'], ['x y', 'FR'], ['x y2', 'FU'], ["x y'", 'FL'],
] as const;

/** The first 4 keep the top colour, the first 8 its axis. */
export const COLOR_NEUTRAL_ORIENTATIONS: readonly CubeOrientation[] = Object.freeze(
  rows.map(([value, faces]) => ({ value, faces, label: `(${faces}) ${value}`.trim() })),
);

export const supportsColorNeutralTraining = (event: string): boolean =>
  isTrainingEvent(event) && event !== 'lse' && event !== 'l10p';
