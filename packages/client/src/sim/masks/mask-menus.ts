/** The stickerings and stage masks that a menu offers for a cube of each order. */
import { cubeImageStageMaskFn } from './stage-masks.ts';

export interface MaskGroup {
  /**
   * The items are values to look up, not texts to show; labels for the stage masks are in
   * VC_MASK_LABEL.
   */
  readonly group: string;
  readonly items: readonly string[];
}

/**
 * The value must come first, because these pairs become Map entries as they stand and the menu
 * filter reads only the value.
 */
type MaskOption = readonly [value: string, label: string];

// biome-ignore format: a table
const CORE_MASKS: readonly MaskOption[] = [
  ['fl', 'FL'], ['f2l', 'F2L'], ['ll', 'LL'], ['cll', 'CLL'], ['ell', 'ELL'], ['oll', 'OLL'], ['ocll', 'OCLL'],
  ['oell', 'OELL'], ['coll', 'COLL'], ['ocell', 'OCELL'], ['els', 'ELS'], ['cls', 'CLS'], ['cmll', 'CMLL'],
  ['cross', 'CROSS'], ['f2b', 'F2B'], ['line', 'LINE'],
];

// biome-ignore format: a table
const MASKS_BY_ORDER: Readonly<Partial<Record<number, readonly MaskOption[]>>> = {
  2: [
    ['ff', 'FF (First Face)'],
  ],
  3: [
    ['wv', 'WV'], ['vh', 'VH'], ['2x2x2', '222'], ['2x2x3', '223'], ['112', '112'], ['122', '122'],
    ['cross_partial', 'Cross (no center)'], ['cross_half', 'Half cross'], ['cross_half_opp', 'Half cross (opposite)'],
    ['xcross', 'XCross'], ['xxcross', 'XXCross (adj)'], ['xxcross_diag', 'XXCross (diag)'], ['xxxcross', 'XXXCross'],
    ['pair', 'Pair'], ['eo_orbit', 'EO orbit'], ['eo_outer_orbit', 'EO outer orbit'], ['eolrb_r', 'EOLRb R'],
    ['eolrb_l', 'EOLRb L'], ['eolrb_f', 'EOLRb F'], ['eolrb_b', 'EOLRb B'], ['fb', 'Roux FB'], ['sb', 'Roux SB'],
    ['fb1', 'Roux FB1'], ['fb2', 'Roux FB2'], ['sb1', 'Roux SB1'], ['sb2', 'Roux SB2'], ['roux_co', 'Roux CO'],
    ['roux_dr', 'Roux DR'], ['roux_dronly', 'Roux DR-only'], ['sq_rdf', 'SQ RDF'], ['sq_fdr', 'SQ FDR'],
    ['sq_dfr', 'SQ DFR'], ['dr', 'DR'], ['dr_r', 'DR R'], ['dr_r_u2_rp', "DR R U2 R'"], ['dr_r_u_rp', "DR R U R'"],
    ['dr_r_up_rp', "DR R U' R'"], ['dr_u', 'DR U'], ['mehta_sq', 'Mehta Sq'], ['mehta_belt2', 'Mehta Belt2'],
    ['mehta_eole2', 'Mehta EOLE2'], ['mehta_tdr', 'Mehta TDR'], ['eols', 'EOLS'], ['l5ef', 'L5EF'],
    ['ollcp', 'OLLCP'], ['cll_full', 'CLL (full)'],
  ],
  4: [
    ['f1c', 'F1C'], ['f2c', 'F2C'], ['l2c', 'L2C'], ['center', 'Center'], ['f1e', 'F1E'], ['lce', 'LCE'],
    ['no_corner', 'No Corner'], ['hoya', 'Hoya'], ['yau', 'Yau'], ['meyer', 'Meyer'], ['half_center', 'Half Center'],
  ],
  5: [
    ['1x3', '1x3'], ['2x3', '2x3'], ['3x3', '3x3'], ['2x2', '2x2'], ['t', 'T'], ['l2c', 'L2C'], ['l2e', 'L2E'],
    ['l1e', 'L1E'], ['center', 'Center'], ['midge', 'Midge'], ['t_center', 'T Center'], ['x_center', 'X Center'],
    ['wing', 'Wing'],
  ],
  6: [
    ['1x4', '1x4'], ['2x4', '2x4'], ['3x4', '3x4'], ['4x4', '4x4'], ['2x2', '2x2'], ['3x3', '3x3'], ['t', 'T'],
    ['3_1x4', '3+1x4'], ['l2c', 'L2C'], ['l2e', 'L2E'], ['l1e', 'L1E'], ['oblique', 'Oblique'], ['center', 'Center'],
  ],
  7: [
    ['1x5', '1x5'], ['2x5', '2x5'], ['3x5', '3x5'], ['4x5', '4x5'], ['5x5', '5x5'], ['2x2', '2x2'], ['3x3', '3x3'],
    ['4x4', '4x4'], ['l2c', 'L2C'], ['l2e', 'L2E'], ['l1e', 'L1E'], ['center', 'Center'],
  ],
  9: [
    ['ub', 'UB'],
  ],
};

/**
 * One map serves all orders, so a value listed under several of them, such as l2c, needs the same
 * label each time; otherwise the highest order's label would win. Having a label does not mean
 * that a given order offers the mask.
 */
export const VC_MASK_LABEL: ReadonlyMap<string, string> = new Map(
  [CORE_MASKS, ...Object.values(MASKS_BY_ORDER)].flatMap((options) => options ?? []),
);

/** Stage masks for which a stickering shows the same step. */
// biome-ignore format: a table
const STICKERING_OF_MASK: ReadonlyMap<string, string> = new Map([
  ['oll', 'OLL'], ['ll', 'LL'], ['cll', 'CLL'], ['coll', 'COLL'], ['ell', 'ELL'], ['ocll', 'OCLL'], ['els', 'ELS'],
  ['cls', 'CLS'], ['cmll', 'CMLL'], ['cross', 'Cross'], ['f2l', 'F2L'], ['2x2x2', '2x2x2'], ['2x2x3', '2x2x3'],
]);

/**
 * Stickering comes first because it is spread in ahead of the caller's groups, which follow in
 * written order. Names are cut at single spaces, so a name cannot contain one, and a doubled space
 * would add an empty item. For example, { General: 'OBL' } gives Stickering with full and custom,
 * then General with OBL.
 */
const groups = (namesByGroup: Record<string, string>): MaskGroup[] =>
  Object.entries({ Stickering: 'full custom', ...namesByGroup }).map(([group, names]) => ({
    group,
    items: names.split(' '),
  }));

const POCKET_GROUPS = groups({ General: 'OBL', Ortega: 'PBL', 'Last Layer': 'OLL PLL CLL' });
/**
 * Listing a name here has a second effect: the stage mask paired with it in STICKERING_OF_MASK
 * disappears from the image masks of this order. Names must match the keys in stickerings.ts
 * exactly, including case.
 */
const CLASSIC_GROUPS = groups({
  LBL: 'Daisy',
  CFOP: 'Cross F2L OLL PLL',
  ZB: 'ZBLS ZBLL',
  'Last Layer': 'LL EOLL COLL OCLL CPLL CLL EPLL ELL',
  'Last Slot': 'LS LSOLL LSOCLL ELS CLS VLS WVLS',
  ZZ: 'EO EOline EOcross',
  Roux: 'FirstBlock SecondBlock CMLL L10P L6E L6EO',
  Petrus: '2x2x2 2x2x3',
  Nautilus: 'EODF',
  FMC: 'G1',
  Miscellaneous: 'centers-only',
});
/**
 * This menu has no CLL, so the stage mask cll stays among the image masks of big cubes, while oll
 * gives way to OLL.
 */
const BIG_GROUPS = groups({
  Reduction: 'L2C opposite-centers',
  CFOP: 'Cross F2L',
  'Last Layer': 'OLL PLL LL',
  Miscellaneous: 'centers-only',
});

export function stickeringGroupsFor(order: number): readonly MaskGroup[] {
  // Order 4 and everything above it share one menu; orders below 2 get an empty list. The returned
  // groups are shared constants, so callers must not change them.
  if (order >= 4) return BIG_GROUPS;
  return order === 3 ? CLASSIC_GROUPS : order === 2 ? POCKET_GROUPS : [];
}

/** The stickering that stands for this mask in the order's menu, or else the mask itself. */
export function stickeringValueForVcMask(order: number, mask: string): string {
  const name = STICKERING_OF_MASK.get(mask);
  // Having a twin is not enough, as this order's menu must list it too: cross becomes Cross on
  // order 3 but stays cross on order 2.
  return name && stickeringGroupsFor(order).some(({ items }) => items.includes(name)) ? name : mask;
}

/** Empty when the flat pictures have nothing like it. */
export function cubeImageMaskForStickering(order: number, name: string): string {
  // The table is searched backwards, from stickering to mask. A name without a twin is tried as a
  // mask name itself, so fl can be passed in unchanged.
  const mask = [...STICKERING_OF_MASK].find(([, stickering]) => stickering === name)?.[0] ?? name;
  // The mask function is built only to learn whether this order knows the name, then dropped.
  return cubeImageStageMaskFn(order, mask) ? mask : '';
}

/** The masks for which the order's menu has no stickering. */
export function cubeImageStageGroups(order: number): MaskGroup[] {
  if (order < 2) return [];
  const offered = stickeringGroupsFor(order).flatMap(({ items }) => items);
  // The default covers orders without a table of their own, such as 8. A mask goes only if its
  // twin is in this order's menu; one with no twin stays.
  const kept = (options: readonly MaskOption[] = []) =>
    options.map(([value]) => value).filter((value) => !offered.includes(STICKERING_OF_MASK.get(value) ?? ''));
  const [core, own] = [kept(CORE_MASKS), kept(MASKS_BY_ORDER[order])];
  if (order === 3) return [{ group: 'ImageMasks', items: [...core, ...own] }];
  // An empty group would leave a bare heading. Order 8 has no masks of its own and so gets just
  // the first group.
  return [
    { group: 'ImageMasks', items: core },
    { group: 'ImageMasksSize', items: own },
  ].filter(({ items }) => items.length > 0);
}

/** On a 3x3x3 the first layer is listed with its method. */
export function stickeringSelectGroupsFor(order: number): MaskGroup[] {
  const menu = [...stickeringGroupsFor(order), ...cubeImageStageGroups(order)];
  if (order !== 3) return menu;
  // Builds new group objects, since the stickering groups are shared constants. Removing fl from
  // the other groups while adding it to LBL keeps it listed once; for other orders it stays under
  // ImageMasks.
  return menu.map(({ group, items }) => ({
    group,
    items: group === 'LBL' ? [...items, 'fl'] : items.filter((item) => item !== 'fl'),
  }));
}
