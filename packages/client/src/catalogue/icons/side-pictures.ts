/** The pictures of all that competitions don't hold: many drawings, of which a first screen shows one at most. */
import { PUZZLE_ICONS } from './puzzle-pictures.ts';
import { UNOFFICIAL_ICONS } from './unofficial-pictures.ts';

export const SIDE_ICONS: ReadonlyMap<string, string> = new Map([...UNOFFICIAL_ICONS, ...PUZZLE_ICONS]);
