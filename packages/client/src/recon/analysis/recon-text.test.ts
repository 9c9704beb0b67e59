/*
 * Feeds short move logs, some with a rotation track, to buildReconText and compares the printed
 * lines with the notation expected. The solves are scrambled by the inverse of their own moves, so
 * a faithful text must solve the cube again. One helper takes the ends of the steps straight from
 * the test and passes no metrics; the other goes through analysisInputOf, so that ends, times and
 * labels come from the moves themselves. A seeded random test checks only that the text still
 * solves, and the last test calls buildStepLabels directly.
 */
import { expect, test } from 'vitest';
import { checkReconCompletion } from '../../puzzles/cube/completion-check.ts';
import { faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { invertAlgText } from '../../puzzles/notation/invert-alg-text.ts';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { seededRandom } from '../../records/solve-fixtures.ts';
import type { MoveRecord, StageSegments } from '../../records/timer-records.ts';
import type { RotationTrack } from '../gyro/rotation-events.ts';
import { analyzeCfopStages } from '../stages/stage-segments.ts';
import { builtInCases } from './analysis-fixtures.ts';
import { analysisInputOf } from './analysis-input.ts';
import { buildReconText } from './recon-text.ts';
import { buildStepLabels } from './step-labels.ts';

const cases = builtInCases();

/** "R@50" is R at 50 ms; without a time, a word comes 300 ms after the one before. */
function timed(text: string): MoveRecord[] {
  // One step before zero, so that a first word without a time lands at 0 ms.
  let ts = -300;
  return (text.match(/\S+/g) ?? []).map((word) => {
    const [m, time] = word.split('@');
    // The time is still a string here, so "R@0" counts as timed; testing the number instead would
    // send it to the default. A later word without a time counts on from the last one given:
    // "R@300 U" puts U at 600.
    ts = time ? Number(time) : ts + 300;
    return { m: m!, ts };
  });
}

/**
 * Each rotation starts and ends at the same instant, with a quarter's angle even for x2. The frame
 * is what separates the two kinds of track: with 'scramble', wide turns are sought in time windows
 * and z rotations are not suppressed.
 */
const trackOf = (rotations: readonly MoveRecord[], isMeasured: boolean): RotationTrack => ({
  events: rotations.map(({ m, ts }) => ({ token: m, startMs: ts, tMs: ts, angleRad: Math.PI / 2 })),
  ...(isMeasured && { frame: 'scramble' }),
});

const undoing = (moves: readonly MoveRecord[]) => invertAlgText(moves.map(({ m }) => m).join(' '));
/**
 * Supplies the fields of the segments that a test does not name; the ends it does name are spread
 * over these.
 */
const noStages = analyzeCfopStages("R F D L B U R2 F'", timed('U'), 1)!;

/** With its steps ending just where the test says. */
function written(moves: readonly MoveRecord[], ends: Partial<StageSegments>, core?: RotationTrack) {
  const solve = { scramble: undoing(moves), moves };
  // The solve stops 100 ms after the last move, so a U at the very end never has the long pause
  // that would pull it into the cross.
  const totalMs = moves.at(-1)!.ts + 100;
  // Without metrics or slots the boundaries come from the segments alone, so F2L is at most one
  // line and no pair has its own.
  return buildReconText(
    { ...solve, physical: solve, viewRotation: '', totalMs, segs: { ...noStages, ...ends }, core },
    cases,
  );
}

/**
 * The dot stops at a line break, so each comment goes but the breaks stay, to become the bars
 * between lines.
 */
const bare = (text: string) => text.replace(/ \/\/.*/g, '').replaceAll('\n', ' | ');
/**
 * The cross ends with move 0, so its line is the opening D unless settling moves that end, as it
 * does for a U before a long pause.
 */
const inF2l = { crossEndIdx: 0 };

// biome-ignore format: one case a row
test.each<[string, string, string, Partial<StageSegments>, string]>([
  ['a slice renames what follows', "D R@300 L'@305 U", "x'@310", inF2l, 'D | M F'],
  ['a slice that the sensor saw counts in the cross', "R@0 L'@5 U F", "x'@10", { crossEndIdx: 3 }, 'M F D'],
  ['one that it did not see does not', "R@0 L'@5 U L@600 R'@605", 'y@5000', { crossEndIdx: 4 }, 'L\' R U L R\' y'],
  ['without a track, a lone pair is two turns', "D R L' U", '', inF2l, "D | R L' U"],
  ['and a pair there and back is a slice', "D R L' U U R' L", '', inF2l, "D | M F2 M'"],
  ['but never across the end of a step', "D R L' U R' L", '', { ...inF2l, f2lEndIdx: 3 }, "D | R L' U | R' L"],
  ['two slices explain a half rotation', "D R@300 L'@305 R@400 L'@405 U", "x2'@380", inF2l, 'D | M2 D'],
  ['a rotation renames what follows', 'D R F', 'y@450', inF2l, 'D | R y L'],
  ['two quarters of it are one', 'D R F', 'y@400 y@500', inF2l, 'D | R y2 B'],
  ['a wide turn', "D L F L'", "x@320 x'@910", inF2l, "D | r U r'"],
  ['a wide half turn', 'D L@300 L@370 D', 'x@320 x@390', inF2l, 'D | r2 U'],
  ['opposite faces at once', 'D F@300 B@350', '', inF2l, 'D | B F'],
  ['a face with its slice', "D R@300 L@360 R'@365", 'x@370', inF2l, "D | RM'"],
  ['wasted turns stay, in parentheses', "D R R' F U U U", '', inF2l, "D | (R R') F (U U U)"],
  ['a quick half turn is not cut by the end of a step', 'D R@300 R@380 U', '', { crossEndIdx: 1 }, 'D R2 | U'],
  ['nor is a slice', "D R@300 L'@305 U", "x'@310", { crossEndIdx: 1 }, 'D M | F'],
  ['opposite faces with a pause between them are', "D R L'@900 U R' L", '', { crossEndIdx: 1 }, "D R | L' U R' L"],
  ['a turn of U before a pause belongs to the cross', 'D U R@1500', '', inF2l, 'D U | R'],
  ['before a short one it does not', 'D U R@1100', '', inF2l, 'D | U R'],
  ['ends out of order print no move twice', 'D R F L B', '', { crossEndIdx: 3, f2lEndIdx: 0, ollEndIdx: 1 }, 'D R F L | B'],
  ['a rotation after the last step stays among its moves', 'D R F R', 'y@750', inF2l, 'D | R F y F'],
])('%s', async (_, log, rotations, ends, text) => {
  // An empty string means no track at all, not a track without events: core stays undefined and
  // the merging works from the moves alone.
  const core = rotations ? trackOf(timed(rotations), true) : undefined;
  expect(bare((await written(timed(log), ends, core)).text)).toBe(text);
});

// biome-ignore format: one case a row
test.each([
  ['a slice', "D R@300 L'@305 U", 'x@310', 'D | M F'],
  ['a look and back', 'D R F@2000', "x@500 x'@1200", 'D | R F'],
  ['a tilt in the first two layers', 'D R F F@2000 U', 'z@450', 'D | R F | F U'],
  ['a z after them', 'D R F F@2000 U', 'z@1500', 'D | R F | z F R'],
  ['a wide turn', 'D L F', 'x@340', 'D | r U'],
  ['wide turns that the sensor names the other way', "D L F L'@1500", "x'@380 x@1580", "D | r U r'"],
  ['a passing tilt that would make the turns awkward', 'D U@900 F U', 'x@400 y@600', 'D | y U L U'],
])("in a sensor's own track, %s", async (name, log, rotations, text) => {
  // The row's name chooses the ends: "z " or "two layers" in it puts the end of F2L at move 2,
  // which is at 600 ms in both such rows. The z at 450 is then inside F2L and dropped, and the one
  // at 1500 is printed. Renaming a row can change its setup.
  const ends = { ...inF2l, ...(/z /.test(name) || name.includes('two layers') ? { f2lEndIdx: 2 } : {}) };
  expect(bare((await written(timed(log), ends, trackOf(timed(rotations), false))).text)).toBe(text);
});

test('whatever the sensor claims, the text moves the pieces as the log did', async () => {
  // One generator serves all the runs in turn, so one more draw anywhere changes every log after
  // it.
  const random = seededRandom(7);
  const upTo = (limit: number) => Math.floor(random() * limit);
  const someOf = (count: number, words: string, gaps: number[]) => {
    const choices = words.split(' ');
    let ts = 0;
    return Array.from({ length: count }, () => {
      // A gap may be 0, so times never go back but can be equal, and moves and rotations may share
      // a millisecond.
      ts += gaps[upTo(gaps.length)]!;
      return { m: choices[upTo(choices.length)]!, ts };
    });
  };
  for (let run = 0; run < 100; run++) {
    // Opposite faces are frequent and gaps of 0, 5 and 60 ms put them close together, which
    // invites slices.
    const moves = someOf(24, "R R' L L' R L' U U' D D' F B'", [0, 5, 60, 110, 300]);
    // Even runs have a measured track and odd ones do not. The "?" names no rotation and must not
    // upset the text either.
    const { events, ...track } = trackOf(someOf(12, "x x' x x' y y' z z' x2 y2' ?", [0, 30, 200, 500]), run % 2 === 0);
    // A rotation starts 0, 200 or 400 ms before it ends, so rotations can overlap one another and
    // begin before the first move.
    const core = { ...track, events: events.map((event) => ({ ...event, startMs: event.tMs - upTo(3) * 200 })) };
    // The cross ends at 0 to 5 and F2L at 4 to 23, the last move. With 5 and 4 the ends are out of
    // order, and with 5 and 5 they coincide.
    const ends = { crossEndIdx: upTo(6), f2lEndIdx: 6 + upTo(20) - 2 };
    const { scramble, text } = await written(moves, ends, core);
    // The text is also the message, so a failing run shows what was printed.
    expect(await checkReconCompletion({ event: 'fmc', scramble, solution: text }), text).toEqual({ status: 'solved' });
  }
});

const SUNE = "R U R' U R U2 R'";

/** Each step in the hands of a solver with white below; a step that begins with "~" follows without a pause. */
async function commentsOn(...steps: string[]): Promise<string[]> {
  // The z2 turns white down before the first step. `count` is how many rewritten turns earlier
  // steps have used up.
  let [played, count, ts] = ['z2', 0, 0];
  const moves = steps.flatMap((step) => {
    played += ` ${step.replace('~', '')}`;
    // The whole history is rewritten each time because the names of new turns depend on the
    // rotations before them. Only the turns past `count` are new, which needs the earlier part to
    // keep its length: "F2 R D" gives three, so the next step starts at the fourth.
    const turns = rewriteRotationFree(played)!.split(' ').slice(count);
    count += turns.length;
    // The pause is what later shows as recognition time: 600 ms, or 100 for a step that runs on.
    // Within a step the turns are 100 ms apart.
    const startMs = ts + (step.startsWith('~') ? 100 : 600);
    ts = startMs + (turns.length - 1) * 100;
    return turns.map((m, place) => ({ m, ts: startMs + place * 100 }));
  });
  const solve = { id: 'a', ts: 0, event: '333', penalty: 'ok', timeMs: ts, scramble: undoing(moves), moves } as const;
  const { text } = await buildReconText(analysisInputOf(solve)!.text, cases);
  // The first line is the inspection. From the others the moves are cut away, up to the comment
  // sign.
  return text
    .split('\n')
    .slice(1)
    .map((line) => line.replace(/.*\/\/ /, ''));
}

// biome-ignore format: one case a row
test.each([
  [["F2 R D", "R U R'", "F R U R' U' F'"], 'W xxxcross (RB+OB+GR), GO, OLL-T1/PLL Skip'],
  [["F2 R D", "R U R'", SUNE, 'U'], 'W xxxcross (RB+OB+GR), GO/ZBLS, ZBLL-S+1'],
  [["F2 R D", "R U R'", "F2 U R' L F2 R L' U F2"], 'W xxxcross (RB+OB+GR), GO/OLL Skip, PLL-U+'],
  [["F2 R D", "R U R'", SUNE, "F2 U R' L F2 R L' U F2"], 'W xxxcross (RB+OB+GR), GO/ZBLS, COLL, PLL-U+'],
  [["F2 R D", "R U R'", "~R' U' R U' R' U2 R"], 'W xxxcross (RB+OB+GR), GO cancel into, OLL-S-/PLL Skip'],
])('the steps %j are called %s', async (steps, labels) => {
  // Removes the times but leaves the pairs: "(0.600+1.100)" is digits, dots and pluses, while
  // "(RB+OB+GR)" has letters.
  expect((await commentsOn(...steps)).map((comment) => comment.replace(/ \([\d.+]+\)$/, '')).join(', ')).toBe(labels);
});

test('an OLL that leaves only a turn of U is one line with the time of both', async () => {
  // The OLL begins after 600 ms and its six turns take 500; the U comes another 600 later. The two
  // steps last 1700 ms together, and less the first pause that leaves 1100.
  expect((await commentsOn('F2 R D', "R U R'", "F R U R' U' F'", 'U')).at(-1)).toBe('OLL-T1/PLL Skip (0.600+1.100)');
});

test('a pair that solves the whole cube keeps the colours of its cross', async () => {
  // The line's R U R' undoes R U' R', so one pair is missing before it and nothing after it. After
  // z2 the cross is on U.
  const [prevPattern, currPattern] = ["z2 R U' R'", 'z2'].map((text) => faceletCubeFromScramble(3, text));
  const line = { prevPattern: prevPattern!, currPattern: currPattern!, lineMovesText: "R U R'", prevMovesText: 'D' };
  const labels = await buildStepLabels({ ...line, crossFace: 'U', moveCount: 3, explicit: true }, cases);
  // Three pairs were in, so this is the fourth. The cube ends solved, not at the F2L or OLL stage,
  // so neither suffix is added.
  expect(labels).toEqual(['// GO', '// GO (3)', '// F2L4', '// F2L4 (3)']);
});
