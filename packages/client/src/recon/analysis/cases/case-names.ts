/** The short names that last-layer cases go by in a reconstruction. */

/** Of OLL 1 to OLL 57, ten a row. */
// biome-ignore format: ten a row
const OLL_SHORT_NAMES = [
  'DH', 'DPi', 'DS+', 'DS-', 'O+', 'O-', 'N+', 'N-', 'Y-', 'Y+',
  'M+', 'M-', 'J+', 'J-', 'L+', 'L-', 'DL', 'DU', 'DT', 'X',
  'H', 'Pi', 'U', 'T', 'L', 'S-', 'S+', 'A', 'F+', 'F-',
  'Q-', 'Q+', 'T2', 'C1', 'K1', 'W-', 'K2', 'W+', 'Z-', 'Z+',
  'G-', 'G+', 'P-', 'P+', 'T1', 'C3', 'V-', 'V+', 'R+', 'R-',
  'I2', 'I3', 'E-', 'E+', 'I4', 'I1', 'B',
];

const PLL_RENAMES = new Map(Object.entries({ Aa: 'A+', Ab: 'A-', Ua: 'U-', Ub: 'U+' }));
const ZBLL_RENAMES = new Map(Object.entries({ S: 'S+', AS: 'S-' }));

export const ollShortName = (name: string): string =>
  OLL_SHORT_NAMES[Number(/^OLL\s+(\d+)$/.exec(name.trim())?.[1]) - 1] ?? name.trim();

const pllDisplayName = (name: string): string => PLL_RENAMES.get(name.trim()) ?? name.trim();

/** Only its edges are out of place. */
export const isEpll = (name: string): boolean => ['U+', 'U-', 'H', 'Z'].includes(pllDisplayName(name));

export const pllLabel = (name: string): string => `${isEpll(name) ? 'EPLL-' : 'PLL-'}${pllDisplayName(name)}`;

export function zbllLabel(name: string): string | undefined {
  const [, type, number] = /^ZBLL\s+(AS|S|U|T|L|H|Pi)\s+(\d+)$/.exec(name.trim()) ?? [];
  return type && `ZBLL-${ZBLL_RENAMES.get(type) ?? type}${number}`;
}
