/*
 * Checks the recorders from raw input to the fields that a solve stores: moves and readings go in
 * on a made-up clock, and the finished fields are compared with what the whole log or plain
 * arithmetic gives. Orientation tracks are encoded and decoded again, so angles are compared
 * within 0.02 rad, which leaves room for parts rounded to signed bytes. The last test leaves the
 * recorders and measures a move log directly.
 */
import { expect, test } from 'vitest';
import {
  IDENTITY_QUAT,
  inverseRotationQuat,
  multiplyQuat,
  quatAngle,
  rotationTokenQuat,
} from '../../puzzles/cube/quaternions.ts';
import { validateSolveRecord } from '../../records/solve-checks.ts';
import { ManualStageMarker } from '../../timer/manual-stage-marker.ts';
import { computeMoveLogMetrics } from '../move-log-metrics.ts';
import { logOf, sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { computeStageSegments } from '../stages/stage-segments.ts';
import { AttemptRecorder } from './attempt-recorder.ts';
import { decodeGyroTrack, encodeGyroTrack, GyroSampleBuffer, sampleQuaternionTrack } from './gyro-track.ts';
import { SolveRecorder } from './solve-recorder.ts';

const { solve } = sampleSolve(sampleScramble(5), { crossFace: 'F' });
/**
 * A turn about x as a unit quaternion. Dividing by 360 rather than 180 gives the half angle in
 * radians: 90 degrees becomes π/4, so w and x are both about 0.707.
 */
const aboutX = (degrees: number) => {
  const half = (degrees * Math.PI) / 360;
  return { w: Math.cos(half), x: Math.sin(half), y: 0, z: 0 };
};

test('after every move the stages are those of the whole log so far, and the marker follows where no hand marked', () => {
  const [recorder, marker] = [new SolveRecorder(), new ManualStageMarker(() => {})];
  // A first attempt leaves a move and a stage follower behind. The `begin` below must drop both,
  // or the stages of the second attempt would be counted from a log with a stray R.
  recorder.begin(0);
  recorder.recordMove('R', 5);
  recorder.stageEnds(solve);

  recorder.begin(1000, solve.device);
  marker.begin({ multiStage: true, bldMemo: false });
  // The cross is marked by hand at 1 and f2l is only observed at 2. At the end the cross must
  // still be 1, while f2l must have given way to the value observed later.
  marker.markStage('cross', 1);
  marker.observeMoves({ f2l: 2 });
  for (const { m, ts } of solve.moves) {
    // This attempt began at 1000, so the solve's own times are moved onto that clock and should
    // come back out unchanged.
    recorder.recordMove(m, 1000 + ts);
    // `stageEnds` leaves out a stage that is not complete, where the whole computation has null,
    // so the defaults make the two comparable.
    const { cross = null, f2l = null, oll = null } = recorder.stageEnds(solve);
    const whole = computeStageSegments({ ...solve, moves: recorder.snapshotMoves() });
    expect(whole).toMatchObject({ crossDoneMs: cross, f2lDoneMs: f2l, ollDoneMs: oll });
    marker.observeMoves(recorder.stageEnds(solve));
  }
  expect(recorder.stageEnds({ ...solve, event: '222' })).toEqual({});
  const stageSegments = computeStageSegments(solve)!;
  expect(recorder.finishSolveFields(solve)).toEqual({ moves: solve.moves, device: solve.device, stageSegments });
  const stages = { cross: 1, f2l: stageSegments.f2lDoneMs, oll: stageSegments.ollDoneMs, pll: solve.timeMs };
  expect(marker.finish(solve.timeMs)).toEqual({ stages });
});

test('times never fall, and an attempt without moves keeps nothing', () => {
  const recorder = new SolveRecorder();
  recorder.begin(100);
  // From a start at 100 these are -50, 300, 200 and no number. The first is raised to 0, and the
  // last two take the 300 before them.
  for (const ms of [50, 400, 300, Number.NaN]) recorder.recordMove('R', ms);
  expect(recorder.finish().moves.map(({ ts }) => ts)).toEqual([0, 300, 300, 300]);
  expect([recorder.recordMove('R', 500), recorder.recordGyro(IDENTITY_QUAT, 5)]).toEqual([false, false]);
  recorder.begin(0, solve.device);
  recorder.recordGyro(IDENTITY_QUAT, 5);
  // A reading was kept, but without a move neither it nor the device may reach the solve.
  expect(recorder.finishSolveFields(solve)).toEqual({});
});

test("with a grip, orientations are in the cube's axes and measured from the solving position", () => {
  const [recorder, reference] = [new SolveRecorder(), aboutX(30)];
  // With a grip, `begin` itself records the initial reading at 0, so two samples come out though
  // only one reading is offered below.
  recorder.begin(0, solve.device, { reference, initial: reference, orientation: 'z2' });
  recorder.recordGyro(multiplyQuat(reference, rotationTokenQuat('z')!), 200);
  recorder.recordMove('R', 300);
  const [first, second] = decodeGyroTrack(recorder.finish().gyro);
  expect([first, second]).toMatchObject([{ tMs: 0, frame: 'scramble' }, { tMs: 200 }]);
  // The initial reading equals the reference, so nothing is left of it but the inverse of the z2
  // that comes before the scramble.
  expect(quatAngle(first!.q, inverseRotationQuat('z2'))).toBeLessThan(0.02);
  expect(quatAngle(second!.q, multiplyQuat(first!.q, rotationTokenQuat('y')!))).toBeLessThan(0.02);
});

test('a track keeps real turns and long rests, and makes up for a gap that it could not write', () => {
  const buffer = new GyroSampleBuffer();
  // In turn: the first is kept; 3 degrees is under the 4 that count as a turn; 5 ms lies before
  // the last kept time; an unturned cube is kept again after 70,000 ms, more than one delta can
  // hold; the last is a real turn.
  const offered = [
    [0, 10],
    [3, 20],
    [90, 5],
    [0, 70_010],
    [90, 70_110],
  ] as const;
  expect(offered.map(([degrees, ms]) => buffer.push(aboutX(degrees), ms))).toEqual([true, false, false, true, true]);
  const samples = decodeGyroTrack(encodeGyroTrack(buffer.take()));
  // The gap of 70,000 ms is written as 65,535, which puts the second sample at 65,545. The next
  // delta is taken from that written time, 4,565 ms, so the third is right again at 70,110.
  expect(samples.map(({ tMs }) => tMs)).toEqual([10, 65_545, 70_110]);
  // Before the first sample and after the last the nearest one holds. 67,827.5 is halfway between
  // the last two, hence 45 degrees.
  for (const [ms, degrees] of [
    [0, 0],
    [67_827.5, 45],
    [99_999, 90],
  ] as const)
    expect(quatAngle(sampleQuaternionTrack(samples, ms), aboutX(degrees))).toBeLessThan(0.02);
  // Time can start from 0 again because `take` emptied the buffer. Each turn is 10 degrees, so
  // only the limit of 4000 refuses any.
  for (let ms = 0; ms < 4100; ms++) buffer.push(aboutX(ms * 10), ms);
  expect(buffer.take()).toHaveLength(4000);
});

test('the stored bytes, and what is no track', () => {
  const bytes = (...values: number[]) => btoa(String.fromCharCode(...values));
  // 258 ms is 1 × 256 + 2. Half of -180 degrees makes w 0 and x -1, stored as -127, which reads as
  // 129 in an unsigned byte.
  expect(encodeGyroTrack([{ tMs: 258, q: aboutX(-180) }], 'scramble')).toBe(bytes(71, 2, 0, 1, 1, 2, 0, 129, 0, 0));
  const sample = [0, 0, 127, 0, 0, 0];
  // Among these are a text that is not base64, a header cut short, a wrong first byte, a frame
  // that is neither 1 nor 2, and a count of two with only one sample behind it.
  for (const text of [
    '',
    '%',
    bytes(71, 1),
    bytes(70, 1, 0, 1, ...sample),
    bytes(71, 3, 0, 1, ...sample),
    bytes(71, 1, 0, 2, ...sample),
  ])
    expect(decodeGyroTrack(text)).toEqual([]);
});

test("a battle's attempt becomes a solve, which only its own penalty changes", () => {
  const [recorder, key] = [new AttemptRecorder(), { code: 'ROOM', playerId: 'me', round: 2 }];
  recorder.begin({ ...key, sessionId: 's', id: 'a', ts: 7, event: '333', scramble: 'R' }, 500);
  recorder.recordGyro(IDENTITY_QUAT, 520);
  recorder.recordMove("R'", 600);
  const result = { timeMs: 150, autoPenalty: '+2', inspectionMs: 15_200.4 } as const;
  const made = recorder.finish(result)!.record.solve;
  expect(validateSolveRecord(made, '333')).toMatchObject({ penalty: '+2', inspectionMs: 15_200, moves: [{ ts: 100 }] });
  expect(decodeGyroTrack(made.gyro)[0]!.tMs).toBe(20);
  // The attempt was used up by the first `finish`, and a key with another round does not match the
  // record kept.
  expect([recorder.finish(result), recorder.penalty({ ...key, round: 3 }, 'ok')]).toEqual([undefined, undefined]);
  expect(recorder.penalty(key, 'dnf')!.solve).toEqual({ ...made, penalty: 'DNF' });
});

test('of a blindfolded solve only the execution is measured', () => {
  const moves = logOf("F R R' U U M x D2", [0, 1200, 1300, 1400, 1500, 2200, 2300, 2400]);
  // The F at 0 falls in the first 1000 ms and is left out. The first move then comes 200 ms in,
  // the longest gap is 1500 to 2200, and over the remaining 2 seconds the counts 2 and 6 give
  // rates of 1 and 3.
  expect(computeMoveLogMetrics(moves, 3000, 1000)).toMatchObject({
    ...{ htmCount: 2, qtmCount: 6, htps: 1, qtps: 3 },
    ...{ firstMoveLatencyMs: 200, longestPauseMs: 700, pauseCount: 1 },
  });
  // A memorisation longer than the solve must give no execution time and a rate of 0, not a
  // negative time or a division by zero.
  expect(computeMoveLogMetrics(moves, 1000, 2000)).toMatchObject({ executionMs: 0, htps: 0 });
});
