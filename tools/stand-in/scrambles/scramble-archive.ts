/** Every scramble of the made-up competitions. Each is made when first asked for, and stays until the server stops. */
import { type Competition, PAST_COMPETITIONS } from '../competitions.ts';
import type { Generators } from './generators.ts';
import type { MeasuredScramble } from './generators.worker.ts';

/** A place in a competition, under the names that the API gives it: event, round, group, number, extra. */
export interface Slot {
  readonly competition: Competition;
  readonly e: string;
  readonly r: string;
  readonly g: string;
  readonly n: number;
  readonly x: 0 | 1;
}

export type ArchivedScramble = Slot & MeasuredScramble;

/** The events that can be served as one pool. */
export const FAMILY_333 = ['333', '333oh', '333bf', '333fm', '333ft'];

/** Round and group of each set of scrambles; other events have a final alone. */
const setsByEvent: Readonly<Record<string, readonly string[]>> = {
  '333': ['1A', '1B', '2A', 'fA'],
  '222': ['1A', '1B', 'fA'],
  pyram: ['1A', '1B', 'fA'],
  skewb: ['1A', '1B', 'fA'],
};

function slotsOf(competition: Competition, e: string): Slot[] {
  const attempts = /bf|fm|ft|666|777/.test(e) ? 3 : 5;
  const extras = /mbf|fm/.test(e) ? 0 : 2;
  return (setsByEvent[e] ?? ['fA']).flatMap(([r, g]) => {
    const numbered = (length: number, x: 0 | 1) =>
      Array.from({ length }, (_, i) => ({ competition, e, r: r!, g: g!, n: i + 1, x }));
    return [...numbered(attempts, 0), ...numbered(extras, 1)];
  });
}

export const SLOTS: readonly Slot[] = PAST_COMPETITIONS.flatMap((competition) =>
  competition.events.flatMap((event) => slotsOf(competition, event)),
);

/** Only crosses are indexed: no solver here tells the other stages exactly. */
export const isIndexed = ({ competition, e }: Slot): boolean => FAMILY_333.includes(e) && !competition.isUnindexed;

/** The shortest cross among some colours. */
export const crossLength = ({ crosses }: ArchivedScramble, colours: string): number =>
  Math.min(...[...colours].map((colour) => crosses![colour]!));

/** One for each cube. */
export const scrambleLengths = ({ scramble }: ArchivedScramble): number[] =>
  scramble.split('\n').map((line) => line.split(' ').length);

export const COLOUR_SETS = 'W Y G B R O WY BG OR BGOR ORWY BGWY BGORWY'.split(' ');

/** One 2x2x2 state in 23 has no bar: left to chance, every fortieth archive would hold none to filter for. */
const NO_BAR_SLOT = SLOTS.find(({ e }) => e === '222');

export class ScrambleArchive {
  readonly #made = new Map<Slot, Promise<ArchivedScramble>>();

  constructor(private readonly generators: Generators) {}

  read(slots: readonly Slot[]): Promise<ArchivedScramble[]> {
    return Promise.all(slots.map((slot) => this.#made.get(slot) ?? this.#make(slot)));
  }

  #make(slot: Slot): Promise<ArchivedScramble> {
    const drawn =
      slot === NO_BAR_SLOT ? this.generators.run('scramble222Of', 'nobar') : this.generators.run('scramble', slot.e);
    const made = drawn.then((scramble) => ({ ...slot, ...scramble }));
    this.#made.set(slot, made);
    made.catch(() => this.#made.delete(slot)); // the reader hears of it; the next one tries again
    return made;
  }
}
