/** The solver's table files: their lengths and digests, and which of them each kind of worker loads. */

/** Length and SHA-256, unpacked. Whoever changes a table sets its line anew and raises `XCROSS_TABLE_QUERY`. */
const FILES = {
  pt_cross: [139_408, '3e8952e7505dbed921d9cf7058e1fd96f5f9a5b5cfd6c57f43ea363f156736e3'],
  pt_cross_C4E0: [54_743_056, '18d29f3d1e0888325376d4924f27c6cc6d62f8693db71fd2b60bc46223fbddf1'],
  pt_cross_ins_C4: [2_280_976, '1a9b33bedc5bcf26749dd562b711f31deeb946e0d6c462503bd736087c2f0d38'],
  pt_pair_C4E0: [304, '190e9b90ad8950041a427e9858f18999d7f92c7dc36125aaf88eb6d4a0bd7d0b'],
  pt_ep4eo12: [12_165_136, 'e62d02bb8cdca6fcd201278772f4395fd5cc0c990f4fad4404de68c359d4ea23'],
  pt_pscross: [139_408, '47cc3c1a93fb1657a6b0c225c111f0c282506deefece74afb08e78039f440dec'],
  opt_222: [1_837_096, 'ab41d78865896fa8ebf43a080ef89e8372508eedde080b758b1df14b47f12d03'],
  opt_pyraminx: [466_576, 'ada093165ca592371791b7d58e120c17a2754c3678bc7751fedfb243fdba7846'],
  opt_skewb: [1_574_656, '285a970c228b3f2b97ea931be433a7716a9be28de1d2ff4a72b2f15a86046312'],
  opt_first_layer: [5_594_509, 'e5fd43f9929168bbfecfeb3f80cb3275948b91fcc5dcece37119ec91b49a9f19'],
} as const;

export type TableName = keyof typeof FILES;

export const TABLE_NAMES = Object.keys(FILES) as TableName[];

/**
 * Keyed by plain string so that names from outside can be looked up; an unknown one gives
 * undefined, which tableList counts as 0.
 */
export const SOLVER_TABLE_BYTES: Readonly<Record<string, number>> = Object.fromEntries(
  TABLE_NAMES.map((name) => [name, FILES[name][0]]),
);

export const tableDigest = (name: TableName): string => FILES[name][1];

/**
 * An empty list means that no file is loaded for that need. The variant list has the order of the
 * VariantSolver constructor's parameters. With `satisfies`, names are checked against FILES while
 * the keys stay literal for SolverNeed.
 */
export const SOLVER_TABLES_BY_NEED = {
  cross: ['pt_cross'],
  f2leo: ['pt_cross'],
  variant: ['pt_cross_C4E0', 'pt_cross_ins_C4', 'pt_pair_C4E0', 'pt_cross', 'pt_ep4eo12', 'pt_pscross'],
  first_layer: ['opt_first_layer'],
  222: ['opt_222'],
  pyraminx: ['opt_pyraminx'],
  skewb: ['opt_skewb'],
  cross_restrict: [],
  xcross_restrict: [],
  block222: [],
  daisy: [],
  roux223: [],
  eodr: [],
  htr: [],
  htr2: [],
  fr: [],
  chain: [],
} as const satisfies Record<string, readonly TableName[]>;

/**
 * The template turns the numeric key 222 into the string '222'.
 */
export type SolverNeed = `${keyof typeof SOLVER_TABLES_BY_NEED}`;

export const XCROSS_TABLES = ['pt_cross_C4E0'] as const;

/**
 * Units are powers of 1024, with one decimal from a megabyte up: 139408 bytes give 136 KB,
 * 54743056 give 52.2 MB.
 */
export function formatTableBytes(bytes: number): string {
  if (bytes >= 1024 ** 2) return `${(bytes / 1024 ** 2).toFixed(1)} MB`;
  return bytes >= 1024 ? `${Math.round(bytes / 1024)} KB` : `${bytes} B`;
}

/** The largest first. */
export function tableList(names: readonly string[]): { rows: { name: string; bytes: number }[]; total: number } {
  // The sort works in place, but on the array that map has just made, so `names` keeps its order.
  // Tables of equal length, such as pt_cross and pt_pscross, stay in the order given, and a name
  // listed twice is counted twice.
  const rows = names.map((name) => ({ name, bytes: SOLVER_TABLE_BYTES[name] ?? 0 })).sort((a, b) => b.bytes - a.bytes);
  return { rows, total: rows.reduce((total, { bytes }) => total + bytes, 0) };
}
