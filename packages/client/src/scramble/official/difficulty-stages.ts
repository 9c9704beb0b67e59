/**
 * The ways of solving and their stages, by which a scramble's difficulty is told.
 *
 * The server's index knows data variants. The dialog shows fewer: three of its variants each stand for a family
 * of data variants, of which the stage picks one.
 */
import { STEP_SETS } from '../../difficulty/step-sets.ts';

const words = (text: string): readonly string[] => Object.freeze(text.split(' '));

/** The dialog's variants, in the order in which it offers them. */
export const DIFFICULTY_VARIANT_ORDER = words('333 std lbl pseudo pair pseudo_pair eo f2leo pseudo_f2leo block dr');

/** A stage that no member of a family lists goes to the family's first member. */
const familyMembers: readonly (readonly [family: string, dataVariant: string, stages: readonly string[]])[] = [
  ['lbl', 'daisy', []],
  ['lbl', 'first_layer', words('first_face first_layer bfirst_face bfirst_layer')],
  ['lbl', 'second_layer', words('second_layer')],
  ['block', '123', []],
  ['block', '123x2', words('f2b bf2b')],
  ['block', '222', words('block222 b222')],
  ['block', '223', words('block223 b223')],
  ['eo', 'eo', []],
  ['eo', 'eoline', words('eo eoline beo beoline')],
];

const membersOf = (variant: string) => familyMembers.filter(([family]) => family === variant);

export const uiVariantOf = (dataVariant: string): string =>
  familyMembers.find(([, member]) => member === dataVariant)?.[0] ?? dataVariant;

export function dataVariantOf(variant: string, stage: string): string {
  const members = membersOf(variant);
  return (members.find(([, , stages]) => stages.includes(stage)) ?? members[0])?.[1] ?? variant;
}

export function stageOptionsOf(variant: string): string[] {
  if (variant === 'length') return ['length'];
  return (variant === 'eo' ? ['eoline', 'eo'] : [variant]).flatMap((id) => STEP_SETS.get(id) ?? []);
}

export const difficultyVariantOptions = (isAvailable: (dataVariant: string) => boolean): string[] =>
  DIFFICULTY_VARIANT_ORDER.filter((variant) => {
    const members = membersOf(variant);
    return members.length > 0 ? members.some(([, member]) => isAvailable(member)) : isAvailable(variant);
  });
