/**
 * The puzzles that the library knows by id.
 *
 * Loading this module builds small tables and the 3x3x3 only. Other definitions, the picture templates and the
 * generator are imported when an entry is first asked for them, each in a module of its own.
 */
import { cubeLikeStickeringMask, megaminxStickeringMask } from '../model/cube-like-stickerings.ts';
import {
  cubeLikeStickeringList,
  ftoStickeringList,
  megaminxStickeringList,
} from '../model/experimental-stickerings.ts';
import { ftoStickeringMask } from '../model/fto-stickerings.ts';
import { KPuzzle } from '../model/kpuzzle.ts';
import type { KPuzzleDefinition } from '../model/puzzle-definition.ts';
import { cube3x3x3SimplifyOptions } from '../notation/cube3x3x3-axes.ts';
import { experimentalIs2x2x2Solved } from './cube2x2x2-solved.ts';
import { experimental3x3x3KPuzzle } from './cube3x3x3.ts';
import {
  asyncGetKPuzzleByDesc,
  asyncGetPuzzleGeometry,
  CubeLikePGLoader,
  descAsyncGetPuzzleGeometry,
  ignoreOrientation,
  PGPuzzleLoader,
} from './geometry-loaders.ts';
import { bigCubeKeyMapping, cubeKeyMapping, ftoKeyMapping, megaminxKeyMapping } from './key-maps.ts';
import { getCached } from './lazy-value.ts';
import { cubeMirrors, ftoMirrors, pyraminxMirrors } from './mirror-rules.ts';
import type { PuzzleFacts, PuzzleLoader } from './puzzle-loader.ts';

/**
 * Takes a function and not a promise, so the import starts only when the picture is first asked
 * for. NoInfer makes the name argument alone decide the type; a name that the module doesn't
 * export is then a type error and not an undefined picture.
 */
const template = <Name extends string>(load: () => Promise<Record<NoInfer<Name>, string>>, name: Name) =>
  getCached(async () => (await load())[name]);

/**
 * The same scheme for puzzles whose definition is stored as data: the module is imported and the
 * KPuzzle built on the first call, and later calls share that model.
 */
const storedModel = <Name extends string>(load: () => Promise<Record<NoInfer<Name>, KPuzzleDefinition>>, name: Name) =>
  getCached(async () => new KPuzzle((await load())[name]));

/**
 * Several entries take their pictures from this one module. The import may run once for each
 * picture, but the module itself is loaded once.
 */
const cubeTemplates = () => import('./templates/cubes.ts');
const ftoTemplates = () => import('./templates/fto.ts');

export const cube3x3x3: PuzzleLoader = {
  id: '3x3x3',
  fullName: '3×3×3 Cube',
  inventedBy: ['Ernő Rubik'],
  inventionYear: 1974,
  kpuzzle: getCached(async () => experimental3x3x3KPuzzle),
  svg: template(cubeTemplates, 'cube3x3x3SVG'),
  llSVG: template(cubeTemplates, 'cube3x3x3LLSVG'),
  llFaceSVG: template(cubeTemplates, 'cube3x3x3LLFaceSVG'),
  pg: getCached(() => asyncGetPuzzleGeometry('3x3x3')),
  // The entry names itself here. That works because the function runs only after the constant has
  // been set.
  stickeringMask: (stickering) => cubeLikeStickeringMask(cube3x3x3, stickering),
  stickerings: async () => cubeLikeStickeringList('3x3x3'),
  puzzleSpecificSimplifyOptions: cube3x3x3SimplifyOptions,
  keyMapping: async () => cubeKeyMapping,
  algTransformData: cubeMirrors,
};

export const cube2x2x2: PuzzleLoader = {
  id: '2x2x2',
  fullName: '2×2×2 Cube',
  kpuzzle: getCached(async () => {
    const { cube2x2x2JSON } = await import('./definitions/cube2x2x2.ts');
    // The solved test is added to a copy, so the imported definition stays as it was.
    return new KPuzzle({ ...cube2x2x2JSON, experimentalIsPatternSolved: experimentalIs2x2x2Solved });
  }),
  svg: template(cubeTemplates, 'cube2x2x2SVG'),
  llSVG: template(cubeTemplates, 'cube2x2x2LLSVG'),
  pg: getCached(() => asyncGetPuzzleGeometry('2x2x2')),
  stickeringMask: (stickering) => cubeLikeStickeringMask(cube2x2x2, stickering),
  stickerings: async () => cubeLikeStickeringList('2x2x2', { use3x3x3Fallbacks: true }),
  algTransformData: cubeMirrors,
};

/**
 * The size gives both names, so 6 makes the id 6x6x6. The facts are spread last and would win over
 * either.
 */
const bigCube = (size: number, facts?: Partial<PuzzleFacts>) =>
  new CubeLikePGLoader({ id: `${size}x${size}x${size}`, fullName: `${size}×${size}×${size} Cube`, ...facts });

/** A cube that can tell when it is solved: the four centres of a face count as one, a fixed centre has no twist. */
function withSolvedTest(cube: CubeLikePGLoader, centerOrbits: readonly string[], fixedCenters?: string): PuzzleLoader {
  // Wraps the loader's own model and adjusts it before anyone gets it through this entry. Caching
  // means that the adjustment is made once and that all callers share one model.
  const kpuzzle = getCached(async () => {
    // The model and the solved test are independent of each other, so they are loaded side by
    // side.
    const [model, { experimentalIsBigCubeSolved }] = await Promise.all([
      cube.kpuzzle(),
      import('./big-cube-solved.ts'),
    ]);
    const { definition } = model;
    for (const orbitName of centerOrbits) {
      const orbit = definition.defaultPattern[orbitName]!;
      // Rounds each number down to a multiple of 4, so that 4, 5, 6 and 7 all become 4. This needs
      // the four centres of a face to be numbered in a row from such a multiple. Exchanging two of
      // them then leaves an identical pattern.
      const pieces = orbit.pieces.map((piece) => piece - (piece % 4));
      // Builds new objects around the changed orbit; the other orbits are carried over as they
      // are.
      definition.defaultPattern = { ...definition.defaultPattern, [orbitName]: { ...orbit, pieces } };
    }
    // Only a cube with a centre fixed in the middle of each face needs this. Such a centre stays
    // in place but can be turned, and its twist would otherwise make a solved cube look unsolved.
    if (fixedCenters) ignoreOrientation(definition, fixedCenters);
    definition.experimentalIsPatternSolved = experimentalIsBigCubeSolved;
    return model;
  });
  // The spread comes first, so the adjusted kpuzzle replaces the loader's. It copies own
  // properties only: whatever a loader class defines as a prototype method does not come along.
  // The same holds for the other entries that spread a loader.
  return { ...cube, kpuzzle, keyMapping: async () => bigCubeKeyMapping };
}

/**
 * The only group of centres is CENTERS, and with no fixed centres the third argument is left out.
 */
const cube4x4x4: PuzzleLoader = {
  ...withSolvedTest(bigCube(4, { inventedBy: ['Péter Sebestény'], inventionYear: 1981 }), ['CENTERS']),
  llSVG: template(cubeTemplates, 'cube4x4x4LLSVG'),
};

/**
 * Two groups of centres move about and are merged by face; those of CENTERS3 keep their place and
 * only lose their twist.
 */
const cube5x5x5 = withSolvedTest(
  bigCube(5, { inventedBy: ['Udo Krell'], inventionYear: 1981 }),
  ['CENTERS', 'CENTERS2'],
  'CENTERS3',
);

/**
 * Model and picture sit in separate modules, so asking for one doesn't load the other.
 */
const clock: PuzzleLoader = {
  id: 'clock',
  fullName: 'Clock',
  inventedBy: ['Christopher C. Wiggs', 'Christopher J. Taylor'],
  inventionYear: 1988,
  kpuzzle: storedModel(() => import('./definitions/clock.ts'), 'clockJSON'),
  svg: template(() => import('./templates/clock.ts'), 'clockSVG'),
};

const megaminx: PuzzleLoader = {
  ...new PGPuzzleLoader({ id: 'megaminx', fullName: 'Megaminx', inventionYear: 1981 }),
  llSVG: template(() => import('./templates/megaminx.ts'), 'megaminxLLSVG'),
  // Reads the finished entry, not the bare loader that was spread into it.
  stickeringMask: (stickering) => megaminxStickeringMask(megaminx, stickering),
  stickerings: async () => megaminxStickeringList(),
  keyMapping: async () => megaminxKeyMapping,
};

const pyraminx: PuzzleLoader = {
  ...new PGPuzzleLoader({ id: 'pyraminx', fullName: 'Pyraminx', inventedBy: ['Uwe Mèffert'] }),
  svg: template(() => import('./templates/pyraminx.ts'), 'pyraminxSVG'),
  algTransformData: pyraminxMirrors,
};

/**
 * With nothing to add, the loader itself serves as the entry.
 */
const skewb = new PGPuzzleLoader({ id: 'skewb', fullName: 'Skewb', inventedBy: ['Tony Durham'] });

const square1: PuzzleLoader = {
  id: 'square1',
  fullName: 'Square-1',
  inventedBy: ['Karel Hršel', 'Vojtěch Kopský'],
  inventionYear: 1990,
  kpuzzle: storedModel(() => import('./definitions/square1.ts'), 'sq1HyperOrbitJSON'),
  svg: template(() => import('./templates/square1.ts'), 'sq1HyperOrbitSVG'),
};

/**
 * The id is the key in the table below, while pgID is a second name handed to the loader. The two
 * may differ, as in "fto" and "FTO" or "master_tetraminx" and "master tetraminx".
 */
const fto: PuzzleLoader = {
  ...new PGPuzzleLoader({
    id: 'fto',
    pgID: 'FTO',
    fullName: 'Face-Turning Octahedron',
    inventedBy: ['Karl Rohrbach', 'David Pitcher'],
    inventionYear: 1983,
  }),
  svg: template(ftoTemplates, 'ftoSVG'),
  stickeringMask: (stickering) => ftoStickeringMask(fto, stickering),
  stickerings: async () => ftoStickeringList(),
  keyMapping: async () => ftoKeyMapping,
  algTransformData: ftoMirrors,
};

const gigaminx = new PGPuzzleLoader({
  id: 'gigaminx',
  fullName: 'Gigaminx',
  inventedBy: ['Tyler Fox'],
  inventionYear: 2006,
});

const masterTetraminx = new PGPuzzleLoader({
  id: 'master_tetraminx',
  pgID: 'master tetraminx',
  fullName: 'Master Tetraminx',
  inventedBy: ['Katsuhiko Okamoto'],
  inventionYear: 2002,
});

/**
 * Shared by the model and the geometry below, so that both are cut in the same way. Leaving out
 * centres and edges keeps only the corners. The const assertion fixes the length of the tuple,
 * which lets it be spread into the two calls.
 */
const kilominxGeometry = ['d f 0.56', { includeCenterOrbits: false, includeEdgeOrbits: false }] as const;

const kilominx: PuzzleLoader = {
  id: 'kilominx',
  fullName: 'Kilominx',
  kpuzzle: getCached(() => asyncGetKPuzzleByDesc(...kilominxGeometry)),
  svg: template(() => import('./templates/kilominx.ts'), 'kilominxSVG'),
  pg: () => descAsyncGetPuzzleGeometry(...kilominxGeometry),
};

const rediCube: PuzzleLoader = {
  id: 'redi_cube',
  fullName: 'Redi Cube',
  inventedBy: ['Oskar van Deventer'],
  inventionYear: 2009,
  kpuzzle: storedModel(() => import('./definitions/redi-cube.ts'), 'rediCubeJSON'),
  svg: template(() => import('./templates/redi-cube.ts'), 'rediCubeSVG'),
};

const physical2x2x2x2: PuzzleLoader = {
  id: 'physical2x2x2x2',
  fullName: 'Physical 2×2×2×2',
  inventedBy: ['Melinda Green'],
  kpuzzle: storedModel(() => import('./definitions/physical2x2x2x2.ts'), 'physical2x2x2x2OrbitJSON'),
  svg: template(() => import('./templates/physical2x2x2x2.ts'), 'physical2x2x2x2OrbitSVG'),
};

const loopover: PuzzleLoader = {
  id: 'loopover',
  fullName: 'Loopover',
  inventedBy: ['Cary Huang'],
  inventionYear: 2018,
  kpuzzle: storedModel(() => import('./definitions/loopover.ts'), 'loopoverJSON'),
  svg: template(() => import('./templates/loopover.ts'), 'loopoverSVG'),
};

const triQuad: PuzzleLoader = {
  id: 'tri_quad',
  fullName: 'TriQuad',
  inventedBy: ['Bram Cohen', 'Carl Hoff'],
  inventionYear: 2018,
  kpuzzle: storedModel(() => import('./definitions/tri-quad.ts'), 'triQuadJSON'),
  svg: template(() => import('./templates/tri-quad.ts'), 'triQuadSVG'),
};

/**
 * Counting the twist of the centres modulo 1 leaves only the value 0, so they can't make two
 * patterns differ. The key map and the sticker masks are those of the larger FTO, but the masks
 * are asked for with this entry as the puzzle.
 */
const babyFTO: PuzzleLoader = {
  ...new PGPuzzleLoader({
    id: 'baby_fto',
    pgID: 'skewb diamond',
    fullName: 'Baby FTO',
    inventedBy: ['Uwe Mèffert'],
    setOrientationModTo1ForPiecesOfOrbits: ['CENTERS'],
  }),
  svg: template(ftoTemplates, 'babyFTOSVG'),
  stickeringMask: (stickering) => ftoStickeringMask(babyFTO, stickering),
  keyMapping: async () => ftoKeyMapping,
};

/**
 * Each key has to equal the id of its entry, since callers look puzzles up by id. Even the
 * 40x40x40 is cheap to list, because only its loader is made here and the model waits until it is
 * asked for.
 */
const entries = {
  '3x3x3': cube3x3x3,
  '2x2x2': cube2x2x2,
  '4x4x4': cube4x4x4,
  '5x5x5': cube5x5x5,
  '6x6x6': bigCube(6),
  '7x7x7': bigCube(7),
  '40x40x40': bigCube(40),
  clock,
  megaminx,
  pyraminx,
  skewb,
  square1,
  fto,
  gigaminx,
  master_tetraminx: masterTetraminx,
  kilominx,
  redi_cube: rediCube,
  physical2x2x2x2,
  loopover,
  tri_quad: triQuad,
  baby_fto: babyFTO,
};

/**
 * Derived from the table, so a new entry extends the type by itself. Known ids can be used
 * directly, while an arbitrary string may find nothing and has to be checked.
 */
export type PuzzleId = keyof typeof entries;

/** Without a prototype, so that any text may be looked up: "constructor" is no puzzle. */
export const puzzles: Readonly<Record<PuzzleId, PuzzleLoader> & Record<string, PuzzleLoader>> = Object.freeze(
  Object.assign(Object.create(null), entries),
);
