/**
 * The library with everything in it, for those who may be asked for any type.
 *
 * No event of the app takes its 4x4x4 scrambles from here, so `library.ts` alone leaves that solver out.
 */

import { genFacelet } from './cube4x4x4/solver.ts';
import { createScrambleLibrary, type ScrambleLibrary } from './library.ts';

export const createWholeLibrary = (): ScrambleLibrary => createScrambleLibrary({ genFacelet444: genFacelet });
