/** What a scramble type's key, or failing that a scramble's text, says about the puzzle it is for. */

export type ScrambleRecord = readonly [type: string | undefined, text?: string, length?: number];

const keysOfFamilies = {
  222: '222o 222so 2222 2223 2226 222eg 222eg0 222eg1 222eg2 222tc 222tcn 222tcp 222lsall 222nb',
  333: `333 333o 333oh 333ni 333fm 333ft 333drud 333custom ll zzll zbll cll oll ell pll coll cmll 2gll lsll ttll lse
    lsemu 2gen 2genl 3gen_L 3gen_F edges corners f2l lsll2 zbls vls wvls eols roux RrU half easyc easyxc eoline eocross
    sbrx mt3qb mteole mttdr mt6cp mtl5ep mtcdrll nocache_333bldspec nocache_333patspec`,
  444: `444 444m 444o 444wca 444yj 444bld 444ctud 444ctrl 444ud3c 444l8e 444rlda 444rlca 444edo 444cto 444ll 444ell
    4edge RrUu`,
  555: '555 555wca 555bld 5edge',
  666: '666 666si 666s 666p 666wca 6edge',
  777: '777 777si 777s 777p 777wca 7edge',
  pyr: 'pyro pyrm pyrso pyrsm pyrl4e pyrnb pyr4c',
  skb: 'skb skbo skbso skbnb',
  sq1: 'sqrs sqrcsp sq1pll sq1h sq1t',
  clk: 'clkwca clkwcab clko clknf',
  mgm: 'mgmp mgmo mgmc minx2g mlsll mgmpll mgmll mgmso',
  klm: 'klmso klmp',
  fto: 'fto ftoso ftol3t ftol4t ftotcp ftoedge ftocent ftocorn',
  dmd: 'dmdso',
  mpyr: 'mpyr mpyrso',
  '15p': '15p 15pat 15pr 15prp 15pra 15prap',
  '15b': '15pm 15prmp',
  '8p': '8p 8pat 8pr 8prp 8pra 8prap',
  '8b': '8pm 8prmp',
  heli2x2: 'heli2x2 heli2x2g',
  prc: 'prcp prco',
  redi: 'redi redim rediso',
  dino: 'dino dinoo dinoso',
  gear: 'gear gearo gearso',
} as const;

const familyOfKey = new Map(
  Object.entries(keysOfFamilies).flatMap(([family, keys]) => keys.split(/\s+/).map((key) => [key, family] as const)),
);

const trainingTypes = new Set<string | undefined>(
  `ll zzll zbll cll oll ell pll coll cmll 2gll lsll ttll lse lsemu 2gen 2genl 3gen_L 3gen_F 333drud f2l lsll2 zbls vls
  wvls eols roux eoline eocross sbrx mt3qb mteole mttdr mt6cp mtl5ep mtcdrll 222eg 222eg0 222eg1 222eg2 222tcn 222tcp
  222lsall`.split(/\s+/),
);

/** Whole texts in each family's notation. */
const notations = new Map([
  ['222', /^([xyzFRU][2']?\s*)+$/],
  ['333', /^([xyzFRUBLDSME][2']?\s*)+$/],
  ['444', /^(([xyzFRUBLDfru]|[FRU]w)[2']?\s*)+$/],
  ['555', /^([xyzFRUBLDfrubld]w?[2']?\s*)+$/],
  ['skb', /^([RLUB]'?\s*)+$/],
  ['pyr', /^([RLUBrlub]'?\s*)+$/],
  ['sq1', /^$/],
  // BL and BR read as two letters.
  ['fto', /^([FRUBLD]'?\s*)+$/],
]);

/** The library is told the type with each request, and so has no scramble of the moment. */
export const getCurScramble = (): ScrambleRecord => ['-', '', 0];

export const getCurPuzzle = (): string => puzzleType(getCurScramble()[0] ?? '');

/** The family of a key; a key that has none is its own. */
export const puzzleType = (type: string): string => familyOfKey.get(type) ?? type;

/** The type of the smallest cube on which the text makes sense, or "-". */
export function scrambleType(text: string): string {
  const family = ['222', '333', '444', '555'].find((cube) => notations.get(cube)!.test(text));
  return family === '222' ? '222o' : (family ?? '-');
}

/** Spells out the sign pairs of a megaminx scramble: "+- " becomes "R++ D-- ". */
export const carrot2poch = (text: string): string => text.replace(/([+-])([+-]) /g, 'R$1$1 D$2$2 ');

export const isCurTrainScramble = ([type]: ScrambleRecord = getCurScramble()): boolean => trainingTypes.has(type);

/** The type decides; only where there is none, the text. */
export function isPuzzle(family: string, [type, text = '']: ScrambleRecord = getCurScramble()): boolean {
  return type ? puzzleType(type) === family : (notations.get(family)?.test(text) ?? false);
}
