/** How the search worker makes the scramble of each event. */
import { Alg } from '../notation/alg.ts';
import { mustBeInsideWorker } from './inside-worker.ts';
import { randomBelow } from './random-below.ts';
import { appendRandomSuffixes, random333OrientedScramble, random333Scramble } from './random-state-3x3x3.ts';

export interface EventScrambler {
  generate: () => Promise<Alg>;
  /** What the log calls it. */
  label: string;
  /** Whether the log tells scrambles made ahead of time apart. */
  marksPrefetch: boolean;
}

/**
 * Imported on demand, so the solver is loaded only when a 4x4x4 scramble or its preparation asks
 * for it.
 */
const load444Solver = () => import('@tavrinel/puzzle-math/cube4x4x4/solver.ts');

/**
 * Prepares the solver ahead of time, without making a scramble.
 */
export async function initialize444(): Promise<void> {
  (await load444Solver()).initialize();
}

/** A 3x3x3 scramble of the outer layers, then the moves that mix centres and wings. */
async function random444Scramble(): Promise<Alg> {
  // Checked before anything is loaded, so a call from outside the worker fails early.
  mustBeInsideWorker();
  const { randomReductionScramble } = await load444Solver();
  const reduction = Alg.fromString(randomReductionScramble(randomBelow));
  // The reduction is made first but stands last in the scramble.
  return (await random333Scramble()).concat(reduction);
}

/**
 * The first row brings any of the six faces to the top, the second turns the cube about the
 * vertical axis: 6 × 4 = 24 pairs, one for each way to hold a cube.
 */
const wholeTurns = [
  ['', 'x', 'x2', "x'", 'z', "z'"],
  ['', 'y', 'y2', "y'"],
];

/** For blindfolded solving: the cube is handed over turned at random. */
async function random444OrientedScramble(): Promise<Alg> {
  return appendRandomSuffixes(await random444Scramble(), wholeTurns);
}

async function randomFTOScramble(): Promise<Alg> {
  mustBeInsideWorker();
  return (await import('./fto/random-state.ts')).getRandomFTOScramble();
}

async function randomMasterTetraminxScramble(): Promise<Alg> {
  mustBeInsideWorker();
  return Alg.fromString((await import('./master-tetraminx/random-state.ts')).randomMasterTetraminxScrambleString());
}

async function randomRediCubeScramble(): Promise<Alg> {
  mustBeInsideWorker();
  return (await import('./redi-cube/random-state.ts')).getRandomRediCubeScramble();
}

async function engineScramble(eventId: string): Promise<Alg> {
  const { zendroRandomScrambleForEvent } = await import('./scramble-engine.ts');
  return zendroRandomScrambleForEvent(eventId);
}

/** Brings each amount into −1 to 2, and merges nothing. */
async function random222Scramble(): Promise<Alg> {
  // With an order of 4, an amount of 3 becomes −1.
  const puzzleSpecificSimplifyOptions = { quantumMoveOrder: () => 4 };
  return (await engineScramble('222')).experimentalSimplify({ puzzleSpecificSimplifyOptions });
}

const own = (generate: () => Promise<Alg>, label: string, marksPrefetch = true): EventScrambler => ({
  generate,
  label,
  marksPrefetch,
});

/**
 * The label names the engine's call even where another `generate` wraps it, as for the 2x2x2.
 */
const fromEngine = (eventId: string, generate = () => engineScramble(eventId)): [string, EventScrambler] => [
  eventId,
  own(generate, `zendroRandomScrambleForEvent("${eventId}")`),
];

/**
 * One object serves several events, so their scrambles carry the same label in the log.
 */
const cube3x3x3 = own(random333Scramble, 'random333Scramble');
const orientedCube3x3x3 = own(random333OrientedScramble, 'random333OrientedScramble', false);

/**
 * The ids are mapped through an arrow function because `map` also passes the index, which would
 * otherwise take the place of `generate`. A new event needs an entry here, or `scramblerFor`
 * refuses it.
 */
const eventScramblers: ReadonlyMap<string, EventScrambler> = new Map([
  fromEngine('222', random222Scramble),
  ...['555', '666', '777', '333fm', 'clock', 'minx', 'pyram', 'skewb', 'sq1', '555bf'].map((id) => fromEngine(id)),
  fromEngine('kilominx'),
  fromEngine('baby_fto'),
  ['333', cube3x3x3],
  ['333oh', cube3x3x3],
  ['333ft', cube3x3x3],
  ['333bf', orientedCube3x3x3],
  ['333mbf', orientedCube3x3x3],
  ['444', own(random444Scramble, 'random444Scramble')],
  ['444bf', own(random444OrientedScramble, 'random444OrientedScramble', false)],
  ['fto', own(randomFTOScramble, 'randomFTOScramble')],
  ['master_tetraminx', own(randomMasterTetraminxScramble, 'randomMasterTetraminxScramble', false)],
  ['redi_cube', own(randomRediCubeScramble, 'randomRediCubeScramble')],
]);

/**
 * Throws at once for an unknown id, before any promise exists, so callers get the error from the
 * lookup and not from `generate`.
 */
export function scramblerFor(eventId: string): EventScrambler {
  const scrambler = eventScramblers.get(eventId);
  if (!scrambler) throw new Error(`unsupported event: ${eventId}`);
  return scrambler;
}
