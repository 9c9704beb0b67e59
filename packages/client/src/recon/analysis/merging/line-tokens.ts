/** The last touches to a line: its rotations take their places, and what the hands did at once is written as one. */
import type { EmittedRotation, MoveRange } from '../analysis-results.ts';
import { WIDE_PAIRS } from './wide-moves.ts';

/** A placed rotation covers no recorded move: its indices are -1. */
interface LineToken extends MoveRange {
  readonly rotation?: EmittedRotation;
}

const BOTH_FACES_MS = 100;
const FACE_AND_SLICE_MS = 80;
const REVERSED_OPPOSITES = /^(F2?'? B|R2?'? L|U2?'? D)2?'?$/;
const ORDERED_OPPOSITES = /^(B2?'? F|L2?'? R|D2?'? U)2?'?$/;
const FACE_THEN_SLICE = /^([RL][2']? M|[UD][2']? E|[FB][2']? S)[2']?$/;

/** How two neighbours are written together; nothing when they have nothing to do with each other. */
function writtenTogether(first: LineToken, second: LineToken, consumed: Set<EmittedRotation>): MoveRange[] | undefined {
  const text = `${first.token} ${second.token}`;
  if (second.ts - first.endTs <= BOTH_FACES_MS) {
    if (ORDERED_OPPOSITES.test(text)) return [first, second];
    if (REVERSED_OPPOSITES.test(text)) return [second, first];
  }
  const wideTurn = WIDE_PAIRS.get(text);
  const [{ rotation }, { startIdx, endIdx }] = first.rotation ? [first, second] : [second, first];
  if (wideTurn && rotation?.wide) {
    consumed.add(rotation);
    const [ts, endTs] = [Math.min(first.ts, second.ts), Math.max(first.endTs, second.endTs)];
    return [{ token: wideTurn, ts, endTs, startIdx, endIdx }];
  }
  if (FACE_THEN_SLICE.test(text) && second.ts - first.ts <= FACE_AND_SLICE_MS) {
    return [{ ...first, token: first.token + second.token, endTs: second.endTs, endIdx: second.endIdx }];
  }
  return undefined;
}

function mergeSliceAndWide(tokens: readonly LineToken[], consumed: Set<EmittedRotation>): MoveRange[] {
  const written: MoveRange[] = [];
  for (let place = 0; place < tokens.length; place++) {
    const [first, second] = [tokens[place]!, tokens[place + 1]];
    const together = second && writtenTogether(first, second, consumed);
    if (together) place++;
    const { rotation: _, ...alone } = first;
    written.push(...(together ?? [alone]));
  }
  return written;
}

/** Each rotation goes before the first token that is not earlier. Those that go into wide turns join `consumed`. */
export function insertRotations(
  tokens: readonly MoveRange[],
  rotations: readonly EmittedRotation[],
  consumed: Set<EmittedRotation>,
): MoveRange[] {
  const placed = rotations.map((rotation): LineToken => {
    const { token, tMs } = rotation;
    return { token, ts: tMs, endTs: tMs, startIdx: -1, endIdx: -1, rotation };
  });
  return mergeSliceAndWide(
    [...placed, ...tokens].sort((a, b) => a.ts - b.ts),
    consumed,
  );
}
