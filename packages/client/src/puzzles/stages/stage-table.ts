/** The twelve first stages: which frames a request allows, and the goal of each frame. Asking for a goal builds its tables. */
import { eoFrameRotation, FRAME_ROTATIONS, slotAfter } from './cube-rotations.ts';
import {
  axisFrames,
  axisOnlyFrames,
  blockFrames,
  type DifficultyFrame,
  type FrameBuilder,
  faceFrames,
  orderedPairFrames,
  slotFrames,
  slotPairFrames,
} from './difficulty-frames.ts';
import { onePairGoal, twoPairGoal } from './slot-goals.ts';
import { rotatedGoal, type StageGoal } from './stage-goal.ts';
import type { DifficultyStageKey } from './stage-info.ts';
import { blockGoal, crossGoal, eoCrossGoal, eoGoal, eolineGoal } from './table-goals.ts';

type GoalOf = (frame: DifficultyFrame) => StageGoal;

export interface DifficultyStage {
  readonly frames: FrameBuilder;
  readonly goal: GoalOf;
  /** Its goals draw from complete tables, so drawing nothing proves that there is nothing. */
  readonly exactLayers: boolean;
}

const inSlot =
  (goal: () => StageGoal): GoalOf =>
  ({ face, slots }) =>
    rotatedGoal(goal(), FRAME_ROTATIONS[face]![slots[0]!]!);

const onAxis =
  (goal: () => StageGoal): GoalOf =>
  ({ face, axis }) =>
    rotatedGoal(goal(), eoFrameRotation(face, axis!));

const BACK_RIGHT = 3;

const inTwoSlots: GoalOf = (frame) => {
  const { face, slots, ordered } = frame;
  const rotation = FRAME_ROTATIONS[face]![slots[0]!]!;
  const second = slotAfter(rotation, face, slots[1]!);
  // Two solved slots at FR and BR are those at FR and FL, seen from the other one: that saves a table.
  if (!ordered && second === BACK_RIGHT) return inTwoSlots({ ...frame, slots: [slots[1]!, slots[0]!] });
  return rotatedGoal(twoPairGoal(second, ordered ? 'paired' : 'solved'), rotation);
};

const tabled = (frames: FrameBuilder, goal: GoalOf): DifficultyStage => ({ frames, goal, exactLayers: true });
const searched = (frames: FrameBuilder, goal: GoalOf): DifficultyStage => ({ frames, goal, exactLayers: false });

// biome-ignore format: one stage a row
export const DIFFICULTY_STAGES: Readonly<Record<DifficultyStageKey, DifficultyStage>> = Object.freeze({
  'std/cross': tabled(faceFrames, ({ face }) => crossGoal(face, false)),
  'std/xcross': searched(slotFrames, inSlot(() => onePairGoal('solved', false))),
  'std/xxcross': searched(slotPairFrames, inTwoSlots),
  'eo/eo_cross': tabled(axisFrames, onAxis(eoCrossGoal)),
  'pair/cross_pair': searched(slotFrames, inSlot(() => onePairGoal('paired', false))),
  'pair/xcross_pair': searched(orderedPairFrames, inTwoSlots),
  'pseudo/pseudo_cross': tabled(faceFrames, ({ face }) => crossGoal(face, true)),
  'pseudo/pseudo_xcross': searched(slotFrames, inSlot(() => onePairGoal('solved', true))),
  'pseudo_pair/pseudo_cross_pseudo_pair': searched(slotFrames, inSlot(() => onePairGoal('paired', true))),
  'eoline/eo': tabled(axisOnlyFrames, onAxis(eoGoal)),
  'eoline/eoline': tabled(axisFrames, onAxis(eolineGoal)),
  '222/block222': tabled(blockFrames, inSlot(blockGoal)),
});
