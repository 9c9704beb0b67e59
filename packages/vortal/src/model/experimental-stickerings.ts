/** Every named stickering, and under which label a menu lists it for which puzzle. */
export interface StickeringRow {
  readonly name: string;
  /** Labels by puzzle id; a name without any is never offered. */
  readonly groups?: Readonly<Record<string, string>>;
}

/**
 * One row is made for each name, and its `groups` repeats the label under each puzzle id.
 * `rows(['full'], ['3x3x3', 'megaminx'], 'Stickering')` gives a single row with two entries in
 * `groups`.
 */
const rows = (names: readonly string[], puzzleIDs: readonly string[], label: string): StickeringRow[] =>
  names.map((name) => ({ name, groups: Object.fromEntries(puzzleIDs.map((id) => [id, label])) }));

const lastLayer = ['OLL', 'PLL', 'LL', 'EOLL', 'COLL', 'OCLL', 'CPLL', 'CLL', 'EPLL', 'ELL', 'ZBLL'];
const lastSlot = ['LS', 'LSOLL', 'LSOCLL', 'ELS', 'CLS', 'ZBLS', 'VLS', 'WVLS'];
const fto = ['fc', 'f2t', 'sc', 'l2c', 'lbt', 'l3t'].map((stage) => `experimental-fto-${stage}`);

/**
 * The order here is the order of the lists, because the filters below keep it. The first 20 rows
 * (1 + 11 + 8) are shared by the 3x3x3 and the megaminx.
 */
export const experimentalStickerings: readonly StickeringRow[] = [
  ...rows(['full'], ['3x3x3', 'megaminx'], 'Stickering'),
  ...rows(lastLayer, ['3x3x3', 'megaminx'], 'Last Layer'),
  ...rows(lastSlot, ['3x3x3', 'megaminx'], 'Last Slot'),
  ...rows(['F2L', 'Daisy', 'Cross'], ['3x3x3'], 'CFOP (Fridrich)'),
  ...rows(['EO', 'EOline', 'EOcross'], ['3x3x3'], 'ZZ'),
  ...rows(['FirstBlock', 'SecondBlock', 'CMLL', 'L10P', 'L6E', 'L6EO'], ['3x3x3'], 'Roux'),
  ...rows(['2x2x2', '2x2x3'], ['3x3x3'], 'Petrus'),
  ...rows(['EODF'], ['3x3x3'], 'Nautilus'),
  ...rows(['G1'], ['3x3x3'], 'FMC'),
  ...rows(['L2C'], ['4x4x4', '5x5x5', '6x6x6'], 'Reduction'),
  ...rows(['OBL'], ['2x2x2'], 'General'),
  ...rows(['PBL'], ['2x2x2'], 'Ortega'),
  ...rows(['Void Cube', 'invisible', 'picture', 'centers-only'], ['3x3x3'], 'Miscellaneous'),
  ...rows(['opposite-centers'], ['4x4x4'], 'Reduction'),
  { name: 'experimental-centers-U' },
  { name: 'experimental-centers-U-D' },
  { name: 'experimental-centers-U-L-D' },
  { name: 'experimental-centers-U-L-B-D' },
  { name: 'experimental-centers' },
  ...rows(fto, ['fto'], 'Vizivazo'),
];

/** The names offered for a puzzle: its own, then those of the 3x3x3 when it may fall back on them. */
export function cubeLikeStickeringList(
  puzzleID: string,
  options: { use3x3x3Fallbacks?: boolean | undefined } = {},
): string[] {
  // `Object.hasOwn` keeps inherited names out, so a puzzle id such as `constructor` matches no
  // row.
  const isOfferedFor = (id: string) => (row: StickeringRow) => !!row.groups && Object.hasOwn(row.groups, id);
  const own = experimentalStickerings.filter(isOfferedFor(puzzleID));
  // A row already in `own` is skipped by object identity. With fallbacks, the megaminx gets its 20
  // shared rows once, then the other 20 of the 3x3x3.
  const fallbacks = options.use3x3x3Fallbacks
    ? experimentalStickerings.filter((row) => isOfferedFor('3x3x3')(row) && !own.includes(row))
    : [];
  return [...own, ...fallbacks].map(({ name }) => name);
}

let megaminxNames: string[] | undefined;

export function megaminxStickeringList(): string[] {
  // Each call returns this same array, so a caller that alters it alters later results too.
  megaminxNames ??= cubeLikeStickeringList('megaminx');
  return megaminxNames;
}

/**
 * The row of `full` has no `fto` entry, hence the name is put in front by hand: 1 + 6 names.
 */
export const ftoStickeringList = (): string[] => ['full', ...cubeLikeStickeringList('fto')];
