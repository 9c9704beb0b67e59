/*
 * Checks the replay from its clock to the way the cube lies. The tests of the clock, the move list
 * and the timeline share one hand-made log of five moves and one line over the first four of them,
 * so each expected number can be worked out by hand. The tests of the cube itself take a solve
 * from sampleSolve and compare the end state, or the angle between two quaternions.
 */
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { inverseRotationQuat, quatAngle } from '../../puzzles/cube/quaternions.ts';
import { Cube } from '../../sim/cube/cube.ts';
import type { ReconLine } from '../analysis/analysis-results.ts';
import { printedTokens } from '../analysis/printed-tokens.ts';
import { logOf, sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { decodeGyroTrack } from '../recording/gyro-track.ts';
import { sensedScramble } from '../sensed-scramble.ts';
import { lineState, seekTargetAt } from './move-list-lines.ts';
import { ReplayClock } from './replay-clock.ts';
import { replayOrientation } from './replay-orientation.ts';
import { StepTimeline } from './step-timeline.tsx';
import { stageSpans, timelineSegments } from './timeline-spans.ts';

/**
 * The two U turns are separate moves here but a single U2 token in the line below, so a position
 * counts moves and not tokens.
 */
const moves = logOf("R U U R' F", [100, 200, 300, 400, 1000]);
/**
 * toIdx is inclusive: the line ends with the move at 400 and leaves F at 1000 outside. The shared
 * waste group 0 is what puts U2 and R' into one pair of brackets.
 */
const line: ReconLine = {
  ...{ kind: 'f2l', key: 'slot-FR', fromIdx: 0, toIdx: 3, recognitionMs: 100 },
  ...{ moves: ['R', 'U2', "R'"], wasteGroups: [undefined, 0, 0] },
  moveRanges: [
    { token: 'R', ts: 100, endTs: 100, startIdx: 0, endIdx: 0 },
    { token: 'U2', ts: 200, endTs: 300, startIdx: 1, endIdx: 2 },
    { token: "R'", ts: 400, endTs: 400, startIdx: 3, endIdx: 3 },
  ],
};

test("the clock runs in the solve's time, stops at the last move, and starts again from the scramble", () => {
  const clock = new ReplayClock(moves);
  const after = (act: () => void) => {
    act();
    const { position, playing, jumped } = clock.state.getState();
    return [clock.time.getState(), position, playing, jumped];
  };
  // At speed 2 the first 125 ms are 250 ms of the solve, by when the moves at 100 and 200 are
  // made. The next 900 would lead to 2050 and are cut to 1000, where playing ends.
  clock.state.setState({ speed: 2 });
  clock.togglePlay();
  expect(after(() => clock.advance(125))).toEqual([250, 2, true, false]);
  expect(after(() => clock.advance(900))).toEqual([1000, 5, false, false]);
  expect(after(() => clock.togglePlay())).toEqual([0, 0, true, true]);
  // A single step also pauses, which is why the advance after it changes nothing.
  expect(after(() => clock.step(1))).toEqual([100, 1, false, false]);
  expect(after(() => clock.advance(50))).toEqual([100, 1, false, false]);
  expect(after(() => clock.playFrom(3, 350))).toEqual([350, 3, true, true]);
  // A position past the log is cut to its five moves, and with nothing left to play the clock
  // stays stopped.
  expect(after(() => clock.playFrom(9))).toEqual([1000, 5, false, true]);
});

test('a press plays from the nearer edge of a token, and a line is current until the move after it', () => {
  const tokens = printedTokens(line);
  expect(tokens.join(' ')).toBe("R (U2 R')");
  // The offsets count characters of the joined text. "(U2" takes 2 to 5, so 3 is nearer its left
  // edge and gives position 1, while 4 is nearer its right edge and gives position 3 with the time
  // of the last U. An offset past the end counts as the end.
  const targets = [0, 1, 3, 4, 6, 99].map((offset) => seekTargetAt(line, tokens, offset));
  expect(targets).toEqual([[0], [1, 100], [1], [3, 300], [3], [4, 400]]);
  // At position 4 all moves of the line are made, yet it stays current until F brings position 5.
  expect([0, 1, 4, 5].map((position) => lineState(line, position))).toEqual([undefined, 'now', 'now', 'done']);
});

test('the timeline cuts a pause to its line, and captions the lines of a stage as one', () => {
  // The second line holds only F, from 400 to 1000, but claims a pause of 9000 ms.
  const lines = [line, { ...line, fromIdx: 4, toIdx: 4, recognitionMs: 9000 }];
  const segments = timelineSegments(lines, moves).map(({ fromMs, toMs, isPause, shade }) => [
    fromMs,
    toMs,
    isPause,
    shade,
  ]);
  // The long pause is cut at 1000, which leaves its turning no time, so that segment is dropped.
  // Shade 1 marks the second line of the same stage.
  expect(segments).toEqual([
    [0, 100, true, 0],
    [100, 400, false, 0],
    [400, 1000, true, 1],
  ]);
  expect(stageSpans(lines, moves)).toEqual([{ stage: 'f2l', fromMs: 0, toMs: 1000 }]);
});

test('what follows the last step that was reached is captioned with its time, and not as a step', () => {
  const tail = { ...line, kind: 'pll', key: 'tail', fromIdx: 4, toIdx: 4 } as const;
  // No host is provided here, so the captions come from the English default of the context.
  const timeline = createElement(StepTimeline, { moves, totalMs: 1000, lines: [line, tail], showLabels: true });
  // The lookarounds keep just the text between the b tags. The tail has neither a step's key nor a
  // label, which leaves its caption empty.
  const captions = renderToStaticMarkup(timeline).match(/(?<=<b>).*?(?=<\/b>)/g);
  expect(captions).toEqual(['F2L', '']);
});

test('a replay ends solved, also after a scramble that turned the whole cube', () => {
  // Wide turns carry the centres along, so this scramble ends with the cube in another orientation
  // than it began.
  const { solve } = sampleSolve(`${sampleScramble(1)} Rw Uw2`);
  const cube = new Cube(3);
  cube.twister.setup([sensedScramble(solve.scramble), ...solve.moves.map(({ m }) => m)].join(' '));
  expect(cube.complete).toBe(true);
});

test('the cube turns as the hands turned it, by the sensor, by its rotations and by the written ones', () => {
  const { solve, grip, steps } = sampleSolve(sampleScramble(1), { gyro: true });
  const inputs = { moves: solve.moves, viewRotation: grip, deviceModel: 'gan-v4', rotations: undefined };
  const samples = decodeGyroTrack(solve.gyro);
  const ms = solve.moves[steps[4]!.endIdx]!.ts;
  for (const followsGyro of [true, false]) {
    // Both values of followsGyro must lead to the same attitude: the raw track read directly, and
    // the same samples turned into display rotations first.
    const held = replayOrientation({ ...inputs, samples, followsGyro }).at(ms);
    expect(quatAngle(held, inverseRotationQuat(`${grip} y y`))).toBeLessThan(0.05);
  }
  const rotations = ['y', 'x', 'z'].map((token, place) => ({ token, tMs: place }));
  const written = replayOrientation({ ...inputs, samples: [], followsGyro: false, rotations });
  expect(written.pose).toBe(grip);
  // A rotation counts from its own millisecond on: at 1 the y and x are in and the z at 2 is not.
  // The grip is missing from the expected turn because it is handed out apart, as the pose.
  expect(quatAngle(written.at(1), inverseRotationQuat('y x'))).toBeLessThan(0.001);
});
