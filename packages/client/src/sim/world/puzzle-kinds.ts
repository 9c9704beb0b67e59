/**
 * The puzzles that a world can show, one line each. A line's `load` fetches the puzzle's own chunk and gives the function
 * that builds its model; cubes come with the engine, and have that function as `build`.
 */
import { Cube } from '../cube/cube.ts';
import { SIZE } from '../define.ts';
import type { GeneratedKind } from '../generated/generated-puzzles.ts';
import type { SimModel } from '../sim-model.ts';

type BuildModel = () => SimModel;

export interface PuzzleTraits {
  /** From the middle of the view to its nearer edge, in scene units. */
  readonly halfExtent: number;
  /** How far it may reach towards the camera, in pieces. */
  readonly reach: number;
  /** The back view's half extent, in pieces, and the reach there. */
  readonly back: number;
  readonly backReach: number;
  /** Faces that slant need light from all round. */
  readonly hasRimLights: boolean;
  /** Its moves are landed when another puzzle takes its place. */
  readonly settles?: boolean;
  readonly build?: BuildModel;
  readonly load?: () => Promise<BuildModel>;
}

const plain = { halfExtent: 3 * SIZE, reach: 4, back: 3, backReach: 4, hasRimLights: false };
const slanted = { ...plain, hasRimLights: true };
const large = { ...slanted, halfExtent: 4 * SIZE, reach: 5, back: 3.6 };
const square = { ...large, halfExtent: 4.6 * SIZE, back: 3.85, backReach: 5 };

// biome-ignore format: one kind a line
const NAMED_KINDS = {
  sphere: { ...plain, build: () => new Cube(3, 'sphere') },
  mirror: { ...plain, build: () => new Cube(3, true) },
  mirror2: { ...plain, build: () => new Cube(2, true) },
  sq1: { ...square, load: () => import('../square1/square1-model.ts').then(({ Square1Model }) => () => new Square1Model()) },
  sq2: { ...square, settles: true, load: () => import('../square-family/square-family-model.ts').then(({ SquareFamilyModel }) => () => new SquareFamilyModel('sq2')) },
  sq4: { ...square, settles: true, load: () => import('../square-family/square-family-model.ts').then(({ SquareFamilyModel }) => () => new SquareFamilyModel('sq4')) },
  ivy: { ...slanted, load: () => import('../ivy/ivy-model.ts').then(({ IvyModel }) => () => new IvyModel()) },
  dino: { ...large, load: () => import('../dino/dino-model.ts').then(({ DinoModel }) => () => new DinoModel()) },
  redi: { ...large, load: () => import('../redi/redi-model.ts').then(({ RediModel }) => () => new RediModel()) },
  rex: { ...large, load: () => import('../rex/rex-model.ts').then(({ RexModel }) => () => new RexModel()) },
  heli: { ...large, load: () => import('../helicopter/heli-model.ts').then(({ HeliModel }) => () => new HeliModel()) },
  gear: { ...large, load: () => import('../gear/gear-model.ts').then(({ GearModel }) => () => new GearModel()) },
  skewb: { ...large, load: () => import('../skewb/skewb-model.ts').then(({ SkewbModel }) => () => new SkewbModel()) },
  pyraminx: { ...slanted, back: 2.45, load: () => import('../pyraminx/pyraminx-model.ts').then(({ PyraminxModel }) => () => new PyraminxModel()) },
  pyraminx_duo: { ...slanted, back: 2.45, settles: true, load: () => import('../pyraminx-duo/pyraminx-duo-model.ts').then(({ PyraminxDuoModel }) => () => new PyraminxDuoModel()) },
  magic: { ...slanted, halfExtent: 3.25 * SIZE, back: 2.9, settles: true, load: () => import('../magic/magic-model.ts').then(({ MagicModel }) => () => new MagicModel('magic')) },
  mmagic: { ...slanted, halfExtent: 4.25 * SIZE, back: 3.8, settles: true, load: () => import('../magic/magic-model.ts').then(({ MagicModel }) => () => new MagicModel('mmagic')) },
  megaminx: { ...large, back: 3.3, load: () => import('../megaminx/megaminx-model.ts').then(({ MegaminxModel }) => () => new MegaminxModel()) },
  fto: { ...large, back: 3.2, load: () => import('../fto/fto-model.ts').then(({ FtoModel }) => () => new FtoModel()) },
  ghost: { ...large, back: 3.3, settles: true, load: () => import('../ghost/ghost-model.ts').then(({ GhostModel }) => () => new GhostModel()) },
  clock: { ...plain, load: () => import('../clock/clock-model.ts').then(({ ClockModel }) => () => new ClockModel()) },
} satisfies Record<string, PuzzleTraits>;

/** A number is the order of an NxN cube. */
export type PuzzleKind = number | keyof typeof NAMED_KINDS | GeneratedKind;

const isNamedKind = (kind: string): kind is keyof typeof NAMED_KINDS => kind in NAMED_KINDS;

export function traitsOf(kind: PuzzleKind): PuzzleTraits {
  if (typeof kind === 'number') return { ...plain, build: () => new Cube(kind) };
  if (isNamedKind(kind)) return NAMED_KINDS[kind];
  // biome-ignore format: as the lines above
  return { ...large, back: 3.3, load: () => import('../generated/generated-model.ts').then(({ GeneratedModel }) => () => new GeneratedModel(kind)) };
}

const loaded = new Map<PuzzleKind, BuildModel>();

/** Must come before a world is asked to show any kind but a cube. */
export async function loadPuzzleKind(kind: PuzzleKind): Promise<void> {
  const { load } = traitsOf(kind);
  if (load) loaded.set(kind, await load());
}

export function buildModel(kind: PuzzleKind): SimModel {
  const build = traitsOf(kind).build ?? loaded.get(kind);
  if (!build) throw new Error(`puzzle not loaded: ${kind}`);
  return build();
}
