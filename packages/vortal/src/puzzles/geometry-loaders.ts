/** Catalogue entries whose model comes from the puzzle generator, which is loaded when the first of them is used. */
import type { PartialGeometryOptions } from '../geometry/geometry-options.ts';
import type { PuzzleGeometry } from '../geometry/puzzle-geometry.ts';
import { cubeLikeStickeringMask } from '../model/cube-like-stickerings.ts';
import { cubeLikeStickeringList } from '../model/experimental-stickerings.ts';
import { KPuzzle } from '../model/kpuzzle.ts';
import type { KPuzzleDefinition } from '../model/puzzle-definition.ts';
import { getCached } from './lazy-value.ts';
import { cubeMirrors } from './mirror-rules.ts';
import { type PuzzleFacts, type PuzzleLoader, puzzleSpecificSimplifyOptionsPromise } from './puzzle-loader.ts';

/**
 * The imports from the geometry folder above are types only, so this call is what loads the
 * generator at run time; later calls get the same module.
 */
const generator = () => import('../geometry/puzzle-geometry.ts');
const everyMove = { allMoves: true, orientCenters: true, addRotations: true };

export async function asyncGetPuzzleGeometry(name: string): Promise<PuzzleGeometry> {
  return (await generator()).getPuzzleGeometryByName(name, everyMove);
}

/**
 * Passes no options, so the generator's own defaults decide the moves and centres.
 */
export async function asyncGetBasePuzzleGeometry(name: string): Promise<PuzzleGeometry> {
  return (await generator()).getPuzzleGeometryByName(name);
}

export async function descAsyncGetPuzzleGeometry(
  desc: string,
  options?: PartialGeometryOptions,
): Promise<PuzzleGeometry> {
  // The caller's options come last and can switch off any of the three defaults.
  return (await generator()).getPuzzleGeometryByDesc(desc, { ...everyMove, ...options });
}

/** Makes patterns ignore how the pieces of an orbit are twisted. */
export function ignoreOrientation(definition: KPuzzleDefinition, orbitName: string): void {
  const orbit = definition.defaultPattern[orbitName];
  // A name that matches no orbit is passed over silently.
  if (!orbit) return;
  // Any twist modulo 1 is 0, so all twists of a piece compare as equal.
  const orientationMod = orbit.pieces.map(() => 1);
  // Builds new objects instead of writing into the orbit, but does replace the field on the
  // definition passed in.
  definition.defaultPattern = { ...definition.defaultPattern, [orbitName]: { ...orbit, orientationMod } };
}

export async function asyncGetKPuzzle(
  pgPromise: Promise<PuzzleGeometry>,
  puzzleName: string,
  setOrientationModTo1ForPiecesOfOrbits: readonly string[] = [],
): Promise<KPuzzle> {
  // The notation bridge loads while the geometry is still being built.
  const [pg, { ExperimentalPGNotation }] = await Promise.all([pgPromise, import('../geometry/notation-bridge.ts')]);
  // A copy, so that the new name and the changed default pattern stay off the generator's object.
  const definition = { ...pg.getKPuzzleDefinition(true), name: puzzleName };
  // The bridge only wants the names of the orbits: building all moves a second time would be wasted.
  const notation = new ExperimentalPGNotation(pg, pg.getOrbitsDef(true, false));
  // Has to run before the remapping and before the KPuzzle is made, which takes the finished
  // definition.
  for (const orbitName of setOrientationModTo1ForPiecesOfOrbits) ignoreOrientation(definition, orbitName);
  return new KPuzzle(notation.remapKPuzzleDefinition(definition), { experimentalPGNotation: notation });
}

export const asyncGetKPuzzleByDesc = (desc: string, options?: PartialGeometryOptions): Promise<KPuzzle> =>
  asyncGetKPuzzle(descAsyncGetPuzzleGeometry(desc, options), `description: ${desc}`);

interface GeneratedPuzzle extends PuzzleFacts {
  /** The generator's name for the puzzle, where that is not its id. */
  readonly pgID?: string;
  readonly setOrientationModTo1ForPiecesOfOrbits?: readonly string[];
}

/** Its operations are fields, not methods, so that an entry with additions can be spread from it. */
export class PGPuzzleLoader implements PuzzleLoader {
  readonly id: string;
  readonly pgId: string | undefined;
  readonly fullName: string;
  readonly inventedBy: readonly string[] | undefined;
  readonly inventionYear: number | undefined;
  /**
   * Spreading an instance leaves this private field behind, yet `kpuzzle` still finds it: the
   * arrow functions keep the original loader as `this`. For the same reason, an `id` overridden in
   * the spread doesn't change which puzzle is loaded.
   */
  readonly #untwistedOrbits: readonly string[] | undefined;

  constructor(puzzle: GeneratedPuzzle) {
    this.id = puzzle.id;
    this.pgId = puzzle.pgID;
    this.fullName = puzzle.fullName;
    this.inventedBy = puzzle.inventedBy;
    this.inventionYear = puzzle.inventionYear;
    this.#untwistedOrbits = puzzle.setOrientationModTo1ForPiecesOfOrbits;
  }

  /**
   * Field initialisers run before the constructor's body, so `pgId` and `id` are still unset here;
   * they are read only when the function is called.
   */
  readonly pg = getCached(() => asyncGetPuzzleGeometry(this.pgId ?? this.id));
  readonly basePG = getCached(() => asyncGetBasePuzzleGeometry(this.pgId ?? this.id));
  /**
   * Takes its geometry from `pg`, so the model and the picture share one build.
   */
  readonly kpuzzle = getCached(() => asyncGetKPuzzle(this.pg(), this.id, this.#untwistedOrbits));
  readonly svg = getCached(async () => (await this.pg()).generatesvg());
  /**
   * Must stay below `kpuzzle`, which is read at once.
   */
  readonly puzzleSpecificSimplifyOptionsPromise = puzzleSpecificSimplifyOptionsPromise(this.kpuzzle);
}

/** The cubes from the 4x4x4 up. */
export class CubeLikePGLoader extends PGPuzzleLoader {
  readonly stickeringMask = (stickering: string) => cubeLikeStickeringMask(this, stickering);
  readonly stickerings = async () => cubeLikeStickeringList(this.id, { use3x3x3Fallbacks: true });
  readonly algTransformData = cubeMirrors;
}

/**
 * Counts over the whole module, so the same description used twice gives two ids.
 */
let customPuzzles = 0;

export function customPuzzleFromDescription(
  desc: string,
  { fullName, inventedBy, inventionYear }: Partial<Omit<PuzzleFacts, 'id'>> = {},
): PuzzleLoader {
  // Raised before use: the first puzzle is `custom-1`.
  const number = ++customPuzzles;
  const kpuzzle = getCached(() => asyncGetKPuzzleByDesc(desc));
  return {
    id: `custom-${number}`,
    fullName: fullName ?? `Custom Puzzle (instance #${number})`,
    ...(inventedBy && { inventedBy }),
    ...(inventionYear ? { inventionYear } : {}),
    kpuzzle,
    // Only the KPuzzle is cached; this and the two below build the geometry again at each call.
    svg: async () => (await descAsyncGetPuzzleGeometry(desc)).generatesvg(),
    pg: () => descAsyncGetPuzzleGeometry(desc),
    // Undoes the three defaults that `descAsyncGetPuzzleGeometry` would otherwise add.
    basePG: () => descAsyncGetPuzzleGeometry(desc, { allMoves: false, orientCenters: false, addRotations: false }),
    puzzleSpecificSimplifyOptionsPromise: puzzleSpecificSimplifyOptionsPromise(kpuzzle),
  };
}
