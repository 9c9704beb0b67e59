/**
 * The training cases of the 2x2x2's last layer.
 *
 * A word's digits stand for places, the last digit for place 0. A permutation digit names the place that the piece
 * comes from, a twist digit is the twist at that place.
 */

export interface CornerCase {
  readonly name: string;
  /** Where the piece of each place comes from; empty when chance decides. */
  readonly from: readonly number[];
  readonly twists: readonly number[];
  readonly weight: number;
}

type Group = readonly [name: string, twists: string, permutations: string];

const digits = (word: string) => [...word].reverse().map(Number);

/** The members of each group, numbered from 1. A colon parts a permutation from a weight other than 4. */
function cases(groups: readonly Group[]): CornerCase[] {
  return groups.flatMap(([group, twists, permutations]) =>
    permutations.split(' ').map((member, i) => {
      const [permutation, weight = '4'] = member.split(':');
      return { name: `${group}-${i + 1}`, from: digits(permutation!), twists: digits(twists), weight: Number(weight) };
    }),
  );
}

export const egll_map = cases([
  ['H', '1221', '3210:2 3120:2 2310 3012'],
  ['L', '0210', '0312 2310 0213 3210 2013 3012'],
  ['Pi', '1212', '3210 0213 2310 2013 3012 0312'],
  ['S', '2220', '3210 0213 0312 3012 2013 2310'],
  ['T', '1020', '2310 2013 0213 3210 3012 0312'],
  ['U', '2010', '0213 3210 0312 3012 2310 2013'],
  ['aS', '1011', '3210 0213 0312 3012 2310 2013'],
]);

export const tcllp_map = cases([
  ['Hammer', '0221', '0123 3021 0132 0231 0321 2301'],
  ['Spaceship', '1022', '0123 2301 1320 3021 3012 0231'],
  ['Lantern', '0002', '2031 3120 3201 2103 0231 2130'],
  ['Pinwheel', '2222', '0123:1 1032:1 3201'],
  ['2Face', '0110', '2031:2 3102 0213:2 3021'],
  ['Turtle', '0122', '1302 1032 3201 1230 2310 0321'],
  ['Pinwheel Poser', '1112', '3210 3120 3201 2103 2310 2130'],
  ['Gun', '0011', '2031 1032 0132 3021 2310 2130'],
]);

export const tclln_map = cases([
  ['Hammer', '1201', '1302 3021 2310 3201 1203 3120'],
  ['Spaceship', '1012', '0123 1032 0312 3201 1023 2130'],
  ['Lantern', '0001', '0123 3120 0132 2103 3102 1203'],
  ['Pinwheel', '1111', '0123:1 1032:1 1320'],
  ['2Face', '2002', '2031:2 0132 1032:2 3021'],
  ['Turtle', '1102', '2031 3120 1023 3021 0132 1203'],
  ['Pinwheel Poser', '2122', '1302 0213 2013 0312 2310 0321'],
  ['Gun', '0022', '0123 1032 0132 2310 0312 2130'],
]);

/** The first case of each group above: eight with the corner twisted one way, then eight the other way. */
export const tcll_map: readonly CornerCase[] = [tcllp_map, tclln_map].flatMap((map, i) =>
  map
    .filter(({ name }) => name.endsWith('-1'))
    .map((row) => ({ ...row, name: `TCLL${i + 1}-${row.name.slice(0, -2)}` })),
);

/** Five twists each, of the top layer and the slot below its front right corner. */
const lastSlotGroups = {
  LS1: 'PBL 00000, Sune 00222, aSune 00111, Ua 00102, Ub 00021, La 00120, Lb 00210, Ta 00201, Tb 00012',
  LS2: 'Hammer 10221, Spaceship 10212, LanternA 10200, LanternB 10002, LanternC 10020, 2Face 10110, Turtle 10122, GunA 10011, GunB 10101',
  LS3: 'Hammer 20112, Spaceship 20211, LanternA 20100, LanternB 20001, LanternC 20010, 2Face 20220, Turtle 20121, GunA 20022, GunB 20202',
  LS4: 'SuneA 02022, SuneB 02220, SuneC 02202, PiA 02211, PiB 02121, U 02010, L 02001, T 02100, H 02112',
  LS5: 'HammerA 12012, HammerB 12102, SpaceshipA 12120, SpaceshipB 12201, Lantern 12000, Pinwheel 12222, TurtleA 12021, TurtleB 12210, Pinwheel Poser 12111',
  LS6: 'Hammer 22110, Spaceship 22101, 2Face 22002, Turtle 22011, Pinwheel PoserA 22122, Pinwheel PoserB 22221, Pinwheel PoserC 22212, GunA 22200, GunB 22020',
  LS7: 'aSuneA 01011, aSuneB 01110, aSuneC 01101, PiA 01212, PiB 01122, U 01200, L 01002, T 01020, H 01221',
  LS8: 'Hammer 11220, Spaceship 11022, 2Face 11001, Turtle 11202, Pinwheel PoserA 11121, Pinwheel PoserB 11112, Pinwheel PoserC 11211, GunA 11010, GunB 11100',
  LS9: 'HammerA 21201, HammerB 21021, SpaceshipA 21012, SpaceshipB 21120, Lantern 21000, Pinwheel 21111, TurtleA 21102, TurtleB 21210, Pinwheel Poser 21222',
};

export const lsall_map: readonly CornerCase[] = Object.entries(lastSlotGroups).flatMap(([group, members]) =>
  members.split(', ').map((member) => ({
    name: `${group}-${member.slice(0, -6)}`,
    from: [],
    twists: digits(member.slice(-5)),
    weight: 1,
  })),
);

/** Groups of the EG set, with the pieces at DFR, DRB and DLF. */
export const egGroups = [
  ['EG0', [4, 5, 6]],
  ['EG1B', [6, 5, 4]],
  ['EG1L', [5, 4, 6]],
  ['EG1F', [5, 6, 4]],
  ['EG1R', [6, 4, 5]],
  ['EG2', [4, 6, 5]],
] as const;

/** Twists of URF, UBR, UFL and ULB in each shape of the EG set. */
export const egShapes = [
  ['O', [0, 0, 0, 0], 1],
  ['H', [1, 2, 2, 1], 2],
  ['L', [0, 2, 1, 0], 4],
  ['Pi', [2, 2, 1, 1], 4],
  ['S', [2, 2, 2, 0], 4],
  ['T', [2, 1, 0, 0], 4],
  ['U', [1, 2, 0, 0], 4],
  ['aS', [1, 1, 1, 0], 4],
] as const;
