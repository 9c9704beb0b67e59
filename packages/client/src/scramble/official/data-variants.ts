/**
 * The server's index of difficulties knows data variants. The dialog shows fewer: three of its variants each stand for
 * a family of data variants, of which the stage picks one.
 */

/** A stage that no member of a family lists goes to the family's first member. */
const familyMembers: readonly (readonly [family: string, dataVariant: string, stages: readonly string[]])[] = [
  ['lbl', 'daisy', []],
  ['lbl', 'first_layer', ['first_face', 'first_layer', 'bfirst_face', 'bfirst_layer']],
  ['lbl', 'second_layer', ['second_layer']],
  ['block', '123', []],
  ['block', '123x2', ['f2b', 'bf2b']],
  ['block', '222', ['block222', 'b222']],
  ['block', '223', ['block223', 'b223']],
  ['eo', 'eo', []],
  ['eo', 'eoline', ['eo', 'eoline', 'beo', 'beoline']],
];

export const membersOf = (variant: string) => familyMembers.filter(([family]) => family === variant);

export const uiVariantOf = (dataVariant: string): string =>
  familyMembers.find(([, member]) => member === dataVariant)?.[0] ?? dataVariant;

export function dataVariantOf(variant: string, stage: string): string {
  const members = membersOf(variant);
  return (members.find(([, , stages]) => stages.includes(stage)) ?? members[0])?.[1] ?? variant;
}
