/** The ways of solving and their stages, by which a scramble's difficulty is told, as the dialog offers them. */
import { STEP_SETS } from '../../difficulty/step-sets.ts';
import { membersOf } from './data-variants.ts';

/** The dialog's variants, in the order in which it offers them. */
export const DIFFICULTY_VARIANT_ORDER: readonly string[] = Object.freeze([
  ...['333', 'std', 'lbl', 'pseudo', 'pair', 'pseudo_pair', 'eo', 'f2leo', 'pseudo_f2leo', 'block', 'dr'],
]);

export function stageOptionsOf(variant: string): string[] {
  if (variant === 'length') return ['length'];
  return (variant === 'eo' ? ['eoline', 'eo'] : [variant]).flatMap((id) => STEP_SETS.get(id) ?? []);
}

export const difficultyVariantOptions = (isAvailable: (dataVariant: string) => boolean): string[] =>
  DIFFICULTY_VARIANT_ORDER.filter((variant) => {
    const members = membersOf(variant);
    return members.length > 0 ? members.some(([, member]) => isAvailable(member)) : isAvailable(variant);
  });
