/** A frame is one way to do a stage: a cross colour with a slot, two slots or an axis. A request allows several. */

import { COLOR_LETTER_TO_FACE, COLOR_NAMES, type ColorLetter, isColorLetter } from '../../base/cube-colors.ts';
import { FACE_CORNERS, FACE_LETTERS, faceSlots } from './face-pieces.ts';

export interface DifficultyFrame {
  readonly face: number;
  readonly slots: readonly number[];
  /** To which edges are oriented: 0 is U/D, 1 is R/L, 2 is F/B. */
  readonly axis?: number;
  /** The face does not matter. */
  readonly axisOnly?: true;
  /** The first slot is solved, the second paired. */
  readonly ordered?: true;
}

export interface FrameChoice {
  readonly faces: readonly number[];
  readonly slot: number | 'best';
}

export type FrameBuilder = (choice: FrameChoice) => DifficultyFrame[];

type SlotLists = readonly (readonly number[])[];

const slotLists = (text: string): SlotLists => text.split(' ').map((slots) => [...slots].map(Number));

// Settings store a place in these lists.
const SINGLE_SLOTS = slotLists('0 1 2 3');
const XXCROSS_SLOT_PAIRS = slotLists('01 12 23 03 02 13');
const ORDERED_SLOT_PAIRS = slotLists('01 02 03 10 12 13 20 21 23 30 31 32');

const faceOfColor = (letter: ColorLetter) => FACE_LETTERS.indexOf(COLOR_LETTER_TO_FACE[letter]);

/** The faces of the colours in a text, in its order; other letters are passed over. */
export const parseColorFrames = (colors: string): number[] =>
  [...new Set(colors.toUpperCase())].filter(isColorLetter).map(faceOfColor);

const firstOfEach = (frames: DifficultyFrame[], keyOf: (frame: DifficultyFrame) => unknown) =>
  frames.filter((frame, i) => frames.findIndex((other) => keyOf(other) === keyOf(frame)) === i);

const framesOver =
  (lists: SlotLists, more?: Partial<DifficultyFrame>): FrameBuilder =>
  ({ faces, slot }) => {
    const chosen = slot === 'best' ? lists : [lists[Math.max(0, Math.min(slot, lists.length - 1))]!];
    return faces.flatMap((face) => chosen.map((slots) => ({ face, slots, ...more })));
  };

export const faceFrames = framesOver([[]]);
export const slotFrames = framesOver(SINGLE_SLOTS);
export const slotPairFrames = framesOver(XXCROSS_SLOT_PAIRS);
export const orderedPairFrames = framesOver(ORDERED_SLOT_PAIRS, { ordered: true });

export const axisFrames: FrameBuilder = ({ faces }) =>
  faces.flatMap((face) => [0, 1, 2].filter((axis) => axis !== face % 3).map((axis) => ({ face, slots: [], axis })));

export const axisOnlyFrames: FrameBuilder = (choice) =>
  firstOfEach(axisFrames(choice), ({ axis }) => axis).map((frame) => ({ ...frame, axisOnly: true }));

/** A block belongs to three faces and is listed once. */
export const blockFrames: FrameBuilder = (choice) =>
  firstOfEach(slotFrames(choice), ({ face, slots }) => FACE_CORNERS[face]![slots[0]!]);

export const frameSlotsLabel = ({ face, slots, ordered }: DifficultyFrame): string =>
  slots.map((slot) => faceSlots(face)[slot]!.name).join(ordered ? '→' : '+');

/** "White FR+FL", "Yellow F/B". */
export function trainerFrameLabel(frame: DifficultyFrame, isZh: boolean): string {
  const detail = frame.axis === undefined ? frameSlotsLabel(frame) : ['U/D', 'R/L', 'F/B'][frame.axis]!;
  if (frame.axisOnly) return detail;
  const letter = (Object.keys(COLOR_NAMES) as ColorLetter[]).find((color) => faceOfColor(color) === frame.face)!;
  return `${COLOR_NAMES[letter][isZh ? 'zh' : 'en']} ${detail}`.trim();
}
