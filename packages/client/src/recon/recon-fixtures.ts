/**
 * For tests, pictures and measurements: a CFOP solve of any scramble, as a smart cube would report it.
 *
 * The step solver makes the first two layers, with a rotation before every second pair. The last layer takes whichever
 * algorithms turn out to work, so its cases are known without recognising them.
 */
import type { CubeFace } from '../base/cube-colors.ts';
import { faceletCubeFromScramble } from '../puzzles/cube/facelet-cube.ts';
import { inverseRotationQuat, quatAngle, slerpQuat } from '../puzzles/cube/quaternions.ts';
import { faceMapForRotation, remapAlg } from '../puzzles/cube/remap-moves.ts';
import { applyMoveText, CROSS_TO_D_ROTATION, detectSolveStage, stageIndex } from '../puzzles/cube/solve-stages.ts';
import { rewriteRotationFree } from '../puzzles/notation/rotation-free.ts';
import { solveSteps, stepScrambleText } from '../puzzles/steps/solve-steps.ts';
import { OLL_CASES, PLL_CASES } from '../puzzles/training/oll-pll-cases.ts';
import type { TrainerCase } from '../puzzles/training/trainer-case.ts';
import { seededRandom } from '../records/solve-fixtures.ts';
import type { MoveRecord, SolveRecord } from '../records/timer-records.ts';
import { rotationForFaceMap } from './gyro/cube-orientations.ts';
import { encodeGyroTrack, type GyroSample } from './recording/gyro-track.ts';

export interface SampleOptions {
  /** U, which is white, unless given. */
  readonly crossFace?: CubeFace;
  /** With an orientation track, in the scramble's frame. */
  readonly gyro?: boolean;
}

export interface SampleSolve {
  /** Without stage data. Its moves are quarter turns of faces, the first at 0. */
  readonly solve: SolveRecord & { moves: MoveRecord[] };
  /** The rotation of the inspection. */
  readonly grip: string;
  /** The cross, four pairs, OLL and PLL: what the hands did, and the last move of the log by then. */
  readonly steps: readonly { text: string; endIdx: number }[];
  /** "OLL 27", "T", or "skip". */
  readonly oll: string;
  readonly pll: string;
}

const LOOKING_MS = 450;
const TURN_MS = 150;
const SECOND_QUARTER_MS = 70;
const SECOND_FACE_MS = 8;
const PUT_DOWN_MS = 200;
const TOP_TURNS = ['', 'U', "U'", 'U2'];

const wordsOf = (text: string): string[] => text.match(/\S+/g) ?? [];

/** The words of a text as a log: 100 ms apart, unless their times are given. */
export const logOf = (text: string, times: readonly number[] = []): MoveRecord[] =>
  wordsOf(text).map((m, index) => ({ m, ts: times[index] ?? index * 100 }));

/** The same twenty turns for the same seed. */
export function sampleScramble(seed: number): string {
  const random = seededRandom(seed);
  const oneOf = (choices: readonly string[]) => choices[Math.floor(random() * choices.length)];
  return Array.from({ length: 20 }, (_, place) => {
    const faces = ['UD', 'RL', 'FB'][place % 3]!;
    return `${oneOf([...faces])}${oneOf(['', "'", '2'])}`;
  }).join(' ');
}

function firstTwoLayers(scramble: string, grip: string): string[] {
  const { stages } = solveSteps(remapAlg(stepScrambleText(scramble), faceMapForRotation(grip))!, 'cfop');
  if (stages.some(({ failed }) => failed)) throw new Error(`No sample solve of ${scramble}`);
  let rotations = '';
  return stages.map(({ moves }, stage) => {
    const rotation = moves.length > 0 && (stage === 2 || stage === 4) ? 'y ' : '';
    rotations += rotation;
    return rotation + remapAlg(moves.join(' '), faceMapForRotation(rotations));
  });
}

function lastLayerStep(played: string, cases: readonly TrainerCase[], goal: 'oll' | 'pll') {
  const cube = faceletCubeFromScramble(3, played);
  for (const { id, solutionAlg } of [{ id: 'skip', solutionAlg: '' }, ...cases]) {
    for (const before of TOP_TURNS) {
      const turned = applyMoveText(cube, `${before} ${solutionAlg}`);
      const after = TOP_TURNS.find(
        (turn) => stageIndex(detectSolveStage(applyMoveText(turned, turn))) >= stageIndex(goal),
      );
      if (after !== undefined) return { id, text: `${before} ${solutionAlg} ${after}`.trim() };
    }
  }
  throw new Error(`No ${goal} after ${played}`);
}

/** What the cube senses of the hands: quarter turns of the faces about its centres, and where these point. */
class SensingCube {
  readonly moves: MoveRecord[] = [];
  readonly samples: GyroSample[];

  constructor(private played: string) {
    this.samples = [{ tMs: 0, q: inverseRotationQuat(played) }];
  }

  turnQuarter(token: string, ms: number): void {
    this.played += ` ${token}`;
    const sensed = wordsOf(rewriteRotationFree(this.played)!).slice(this.moves.length);
    this.moves.push(...sensed.map((m, face) => ({ m, ts: ms + face * SECOND_FACE_MS })));
    const from = this.samples.at(-1)!.q;
    const to = inverseRotationQuat(rotationForFaceMap(faceMapForRotation(this.played))!);
    if (quatAngle(from, to) < 0.1) return;
    for (const part of [0, 0.25, 0.5, 0.75, 1])
      this.samples.push({ tMs: Math.max(0, ms + (part - 0.75) * 60), q: slerpQuat(from, to, part) });
  }
}

export function sampleSolve(scramble: string, { crossFace = 'U', gyro = false }: SampleOptions = {}): SampleSolve {
  const grip = CROSS_TO_D_ROTATION[crossFace];
  const texts = firstTwoLayers(scramble, grip);
  const played = [stepScrambleText(scramble), grip, ...texts].join(' ');
  const oll = lastLayerStep(played, OLL_CASES, 'oll');
  const pll = lastLayerStep(`${played} ${oll.text}`, PLL_CASES, 'pll');

  const cube = new SensingCube(grip);
  let ms = 0;
  const steps = [...texts, oll.text, pll.text].map((text) => {
    for (const token of wordsOf(text)) {
      const quarter = token.replace('2', '');
      cube.turnQuarter(quarter, ms);
      if (quarter !== token) cube.turnQuarter(quarter, ms + SECOND_QUARTER_MS);
      ms += quarter === token ? TURN_MS : TURN_MS + SECOND_QUARTER_MS;
    }
    if (text) ms += LOOKING_MS;
    return { text, endIdx: cube.moves.length - 1 };
  });

  const solve: SampleSolve['solve'] = {
    ...{ id: `sample-${crossFace}-${scramble.replace(/\s/g, '')}`, timeMs: (cube.moves.at(-1)?.ts ?? 0) + PUT_DOWN_MS },
    ...{ penalty: 'ok', scramble, event: '333', ts: Date.UTC(2026, 0, 1), moves: cube.moves },
    device: { model: 'gan-v4', name: 'Made-up cube' },
    ...(gyro && { gyro: encodeGyroTrack(cube.samples, 'scramble')! }),
  };
  return { solve, grip, steps, oll: oll.id, pll: pll.id };
}
