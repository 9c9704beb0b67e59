/** The stages of each way of solving, in the order in which they are offered. */

const words = (text: string): readonly string[] => Object.freeze(text.split(' '));

/**
 * Keyed by variant, with stage ids as values. A stage can stand under several variants, as
 * `block222` does under `block`, `222` and `223`, so its id alone does not tell the variant. One
 * word can also be both: `eo` is a variant and a stage of `eoline`. The lists are frozen, but the
 * map is read-only by its type alone. `words` splits at single spaces, so a doubled space would
 * add an empty id.
 */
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
