/**
 * The ways of solving and their stages, by which a scramble's difficulty is told.
 *
 * The server's index knows data variants. The dialog shows fewer: three of its variants each stand for a family
 * of data variants, of which the stage picks one.
 */

const words = (text: string): readonly string[] => Object.freeze(text.split(' '));

/** The dialog's variants, in the order in which it offers them. */
export const DIFFICULTY_VARIANT_ORDER = words('333 std lbl pseudo pair pseudo_pair eo f2leo pseudo_f2leo block dr');

export const STEP_SETS: ReadonlyMap<string, readonly string[]> = new Map([
  ['333', words('333')],
  ['std', words('cross xcross xxcross xxxcross xxxxcross')],
  ['lbl', words('daisy first_face first_layer second_layer')],
  ['daisy', words('daisy')],
  ['first_layer', words('first_face first_layer')],
  ['second_layer', words('second_layer')],
  ['eo', words('eo_cross eo_xcross eo_xxcross eo_xxxcross eo_xxxxcross')],
  ['pair', words('cross_pair xcross_pair xxcross_pair xxxcross_pair')],
  ['pseudo', words('pseudo_cross pseudo_xcross pseudo_xxcross pseudo_xxxcross')],
  [
    'pseudo_pair',
    words('pseudo_cross_pseudo_pair pseudo_xcross_pseudo_pair pseudo_xxcross_pseudo_pair pseudo_xxxcross_pseudo_pair'),
  ],
  ['f2leo', words('f2leo_cross f2leo_xcross f2leo_xxcross f2leo_xxxcross')],
  ['pseudo_f2leo', words('pseudo_f2leo_cross pseudo_f2leo_xcross pseudo_f2leo_xxcross pseudo_f2leo_xxxcross')],
  ['block', words('fbsquare rouxs1 block222 block223 f2b')],
  ['123', words('fbsquare rouxs1 f2b')],
  ['123x2', words('f2b')],
  ['222', words('block222')],
  ['223', words('block222 block223')],
  ['eoline', words('eo eoline')],
  ['dr', words('dr')],
  ['htr', words('htr')],
  ['htr2', words('htr2')],
  ['fr', words('fr')],
]);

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
