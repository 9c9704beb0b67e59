/**
 * The shortest way to each colour's first layer on the skewb.
 *
 * Stickers stand face by face (U, R, F, D, L, B), the centre and then the four corners, in another order than the
 * whole solver's: the two kinds of text are never mixed.
 */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { StepSearchSolver } from '../steps/step-search.ts';
import { CORNER_MOVES, cornerMoveOf, sourcesOfMoves } from './corner-turners.ts';

const FACES = 'URFDLB';
const MAX_MOVES = 11;

/** For R, U, L and B. In each three, a sticker goes to the next place. */
const turns = [
  'R0 B0 D0, R4 B3 D2, R2 B4 D1, R3 B1 D4, L3 F4 U4',
  'U0 L0 B0, U2 L1 B2, U4 L2 B4, U1 L3 B1, D4 R2 F1',
  'F0 D0 L0, F3 D3 L4, F1 D1 L3, F4 D4 L2, B4 U1 R3',
  'B0 L0 D0, B4 L3 D4, B3 L1 D3, B2 L4 D2, F3 R4 U2',
];

/** One layer held six ways, so any of them is that layer complete. */
const SKEWB_LAYER_MASKS = [
  'UUUUU ?RR?? ?FF?? ????? ?LL?? ?BB??',
  '???BB UUUUU ??L?L ?FF?? ????? ?R?R?',
  '?B?B? ?R?R? UUUUU ?F?F? ??L?L ?????',
  '????? ???RR ???BB UUUUU ???LL ???FF',
  '?BB?? ????? ?R?R? ???FF UUUUU ??L?L',
  '??F?F ??R?R ????? ??B?B ?L?L? UUUUU',
].map((mask) => mask.replaceAll(' ', ''));

const placeOf = (name: string): number => FACES.indexOf(name[0]!) * 5 + Number(name[1]);
const cycleOf = (text: string) => text.split(' ').map(placeOf) as [number, number, number];
const tokens = CORNER_MOVES.map((move) => move.padEnd(2));
const moveSources = sourcesOfMoves(
  turns.map((turn) => turn.split(', ').map(cycleOf)),
  30,
);

const turned = (stickers: string, token: string): string =>
  String.fromCharCode(...moveSources[tokens.indexOf(token)]!.map((source) => stickers.charCodeAt(source)));

/** Each corner is a face and an axis of its own. */
const moveCodes = new Map(tokens.map((token, move) => [token, 17 * (move >> 1)]));
const solver = lazy(() => new StepSearchSolver(SKEWB_LAYER_MASKS, turned, moveCodes));

export function skewbLayerHints(scramble: string): { face: string; moves: string[] }[] {
  const played = Array.from(scramble.matchAll(/\S+/g), ([word]) => tokens[cornerMoveOf(word)]!);
  return SKEWB_LAYER_MASKS.map((mask, face) => ({
    face: FACES[face]!,
    moves: solver().search(played.reduce(turned, mask), 0, MAX_MOVES) ?? [],
  }));
}
