/** The official events: on which puzzle of the catalogue each is held, and how it is scrambled. */
export interface EventInfo {
  /**
   * Not unique: the blindfolded, one-handed, fewest-moves and multi-blind events share `3x3x3`
   * with `333`, so an event can't be found back from its puzzle.
   */
  readonly puzzleID: string;
  readonly eventName: string;
  /**
   * The 5x5x5 and larger cubes and the megaminx use random moves; every other event here uses a
   * random state.
   */
  readonly scramblesImplemented: 'random-state' | 'random-moves';
}

/**
 * Keys made of digits alone are listed first and in ascending order, whatever the order written
 * here: `222` comes before `333`, and `333bf` only after `777`. Whoever shows the events in a
 * fixed order must sort them. The exported table is a frozen copy, but the freeze is shallow: its
 * entries are these same objects, kept from change only by their `readonly` types.
 */
const events: Record<string, EventInfo> = {
  '333': { puzzleID: '3x3x3', eventName: '3x3x3 Cube', scramblesImplemented: 'random-state' },
  '222': { puzzleID: '2x2x2', eventName: '2x2x2 Cube', scramblesImplemented: 'random-state' },
  '444': { puzzleID: '4x4x4', eventName: '4x4x4 Cube', scramblesImplemented: 'random-state' },
  '555': { puzzleID: '5x5x5', eventName: '5x5x5 Cube', scramblesImplemented: 'random-moves' },
  '666': { puzzleID: '6x6x6', eventName: '6x6x6 Cube', scramblesImplemented: 'random-moves' },
  '777': { puzzleID: '7x7x7', eventName: '7x7x7 Cube', scramblesImplemented: 'random-moves' },
  '333bf': { puzzleID: '3x3x3', eventName: '3x3x3 Blindfolded', scramblesImplemented: 'random-state' },
  '333fm': { puzzleID: '3x3x3', eventName: '3x3x3 Fewest Moves', scramblesImplemented: 'random-state' },
  '333oh': { puzzleID: '3x3x3', eventName: '3x3x3 One-Handed', scramblesImplemented: 'random-state' },
  clock: { puzzleID: 'clock', eventName: 'Clock', scramblesImplemented: 'random-state' },
  minx: { puzzleID: 'megaminx', eventName: 'Megaminx', scramblesImplemented: 'random-moves' },
  pyram: { puzzleID: 'pyraminx', eventName: 'Pyraminx', scramblesImplemented: 'random-state' },
  skewb: { puzzleID: 'skewb', eventName: 'Skewb', scramblesImplemented: 'random-state' },
  sq1: { puzzleID: 'square1', eventName: 'Square-1', scramblesImplemented: 'random-state' },
  '444bf': { puzzleID: '4x4x4', eventName: '4x4x4 Blindfolded', scramblesImplemented: 'random-state' },
  '555bf': { puzzleID: '5x5x5', eventName: '5x5x5 Blindfolded', scramblesImplemented: 'random-moves' },
  '333mbf': { puzzleID: '3x3x3', eventName: '3x3x3 Multi-Blind', scramblesImplemented: 'random-state' },
};

/** Without a prototype, so that any text may be looked up: "constructor" is no event. */
export const eventInfo: Readonly<Record<string, EventInfo>> = Object.freeze(Object.assign(Object.create(null), events));
