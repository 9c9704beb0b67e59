/**
 * The one list of events the timer knows, and what an id alone tells about its event.
 *
 * Solves, sessions, settings and scramble requests all name their event by `TimerEventId`.
 * The picker's order and labels are in `event-picker-rows.ts`, the official ids in `wca-event-ids.ts`.
 */
import type { Language } from '../base/localized-text.ts';

/**
 * Only `cfop` and `ll` steer code in this module: rows in them become training events. `bld` does
 * not fill `BLD_EVENT_IDS`, which is listed by hand, so a new blindfolded row has to be entered
 * there as well.
 */
export type TimerEventGroup = 'wca' | 'bld' | 'relay' | 'puzzle' | 'nonwca' | 'cfop' | 'll' | 'misc';

/** id, English name, Chinese name, group, icon */
const rows = [
  ['333', '3×3', '三阶', 'wca'],
  ['222', '2×2', '二阶', 'wca'],
  ['444', '4×4', '四阶', 'wca'],
  ['555', '5×5', '五阶', 'wca'],
  ['666', '6×6', '六阶', 'wca'],
  ['777', '7×7', '七阶', 'wca'],
  ['333oh', 'OH', '单手', 'wca'],
  ['333fm', 'FMC', '最少步', 'wca'],
  ['333bld', '3BLD', '三盲', 'bld'],
  ['333mbld', 'MBLD', '多盲', 'bld'],
  ['333ni', '3x3 NI', '三盲 NI', 'bld'],
  ['444bld', '4BLD', '四盲', 'bld'],
  ['555bld', '5BLD', '五盲', 'bld'],
  ['666bld', '6BLD', '六盲', 'bld'],
  ['777bld', '7BLD', '七盲', 'bld'],
  ['r3', '2-3 Relay', '2-3 接力', 'relay'],
  ['r4', '2-4 Relay', '2-4 接力', 'relay'],
  ['r5', '2-5 Relay', '2-5 接力', 'relay'],
  ['pyra', 'Pyra', '金字塔', 'puzzle'],
  ['skewb', 'Skewb', '斜转', 'puzzle'],
  ['sq1', 'SQ1', 'SQ1', 'puzzle'],
  ['mega', 'Mega', '五魔', 'puzzle'],
  ['clock', 'Clock', '魔表', 'puzzle'],
  ['333mr', 'Mirror Blocks', '镜面', 'puzzle'],
  ['sphere', 'Sphere Cube', '球形', 'puzzle'],
  ['magic', 'Magic', '八板', 'puzzle'],
  ['mmagic', 'M.Magic', '十二板', 'puzzle'],
  ['fto', 'FTO', '转面八面体', 'nonwca', 'unofficial-fto'],
  ['kilominx', 'Kilominx', '二阶五魔', 'nonwca', 'unofficial-kilominx'],
  ['gear', 'Gear Cube', '齿轮', 'nonwca', 'unofficial-gear'],
  ['ivy', 'Ivy Cube', '枫叶', 'nonwca', 'unofficial-ivy'],
  ['redi', 'Redi Cube', '热帝', 'nonwca', 'unofficial-redi'],
  ['mpyram', 'Master Pyraminx', '四阶金字塔', 'nonwca', 'unofficial-mpyram'],
  ['pyraminx_duo', 'Pyraminx Duo', '二重奏', 'nonwca'],
  ['superz', 'SuperZ (2×2 + Skewb)', '二阶＋斜转', 'nonwca'],
  ['dogic', 'Dogic', 'Dogic 二十面体', 'nonwca'],
  ['octahedron4', '4×4 Octahedron', '四阶八面体', 'nonwca'],
  ['dinoskewb', 'Dino Skewb', '恐龙斜转', 'nonwca'],
  ['cube3dino', '3×3 + Dino', '三阶＋恐龙', 'nonwca'],
  ['lattice', 'Lattice Cube', 'Lattice', 'nonwca'],
  ['hyperx', 'Hyper X', 'Hyper X', 'nonwca'],
  ['latticex', 'Lattice X', 'Lattice X', 'nonwca'],
  ['masterbrilic', 'Master Brilic', 'Master Brilic', 'nonwca'],
  ['masterftov2', 'Master FTO v2', '四阶 FTO v2', 'nonwca'],
  ['quadx', 'Quad-X', 'Quad-X', 'nonwca'],
  ['dinoocta', 'Dino Octa', '恐龙八面体', 'nonwca'],
  ['fto5', '5-layer FTO', '五阶 FTO', 'nonwca'],
  ['eto', 'ETO', 'ETO 棱转八面体', 'nonwca'],
  ['radiocrystal', 'Radio Crystal', 'Radio Crystal', 'nonwca'],
  ['cube3skewb', '3×3 + Skewb', '三阶＋斜转', 'nonwca'],
  ['heliskewb', 'Helicopter Skewb', '直升机斜转', 'nonwca'],
  ['comboctahedron', 'Comboctahedron', 'Comboctahedron', 'nonwca'],
  ['circoradiolarian', 'Circo-Radiolarian', 'Circo-Radiolarian', 'nonwca'],
  ['icosababyface', 'Deep-Cut Icosahedron', '深切角转二十面体', 'nonwca'],
  ['cube3heli', '3×3 + Helicopter', '三阶＋直升机', 'nonwca'],
  ['cross', 'Cross only', '十字', 'cfop'],
  ['f2l', 'F2L', 'F2L', 'cfop'],
  ['ll', 'LL', 'LL', 'cfop'],
  ['oll', 'OLL', 'OLL', 'll'],
  ['pll', 'PLL', 'PLL', 'll'],
  ['coll', 'COLL', 'COLL', 'll'],
  ['cmll', 'CMLL', 'CMLL', 'll'],
  ['zbll', 'ZBLL', 'ZBLL', 'll'],
  ['eg1', 'EG-1', 'EG-1', 'll'],
  ['eg2', 'EG-2', 'EG-2', 'll'],
  ['cll', 'CLL', 'CLL', 'll'],
  ['ell', 'ELL', 'ELL', 'll'],
  ['eocp', 'EOCP', 'EOCP', 'll'],
  ['2gll', '2GLL', '2GLL', 'll'],
  ['ollcp', 'OLLCP', 'OLLCP', 'll'],
  ['zzll', 'ZZLL', 'ZZLL', 'll'],
  ['zbls', 'ZBLS', 'ZBLS', 'll'],
  ['lse', 'LSE', 'LSE', 'll'],
  ['l10p', 'L10P', 'L10P', 'll'],
  ['custom', 'Custom', '自定义', 'misc'],
] as const satisfies readonly (readonly [string, string, string, TimerEventGroup, string?])[];

/**
 * The union of the first column, kept literal by `as const`. A new row widens it by itself, and a
 * misspelt id in the typed lists below fails to compile.
 */
export type TimerEventId = (typeof rows)[number][0];

export interface TimerEvent {
  readonly id: TimerEventId;
  readonly nameEn: string;
  readonly nameZh: string;
  readonly group: TimerEventGroup;
  /**
   * Absent, not set to undefined, on rows without a fifth column.
   */
  readonly icon?: string;
}

/**
 * The annotated tuple lets rows of four and of five columns be destructured alike. Spreading an
 * undefined `icon` adds no property. The list and each event are frozen, because every lookup
 * hands out these same objects.
 */
export const TIMER_EVENTS: readonly TimerEvent[] = Object.freeze(
  rows.map(([id, nameEn, nameZh, group, icon]: readonly [TimerEventId, string, string, TimerEventGroup, string?]) =>
    Object.freeze({ id, nameEn, nameZh, group, ...(icon && { icon }) }),
  ),
);

/**
 * Keyed by plain string, so that ids from outside the type can be looked up without a cast.
 */
const eventsById: ReadonlyMap<string, TimerEvent> = new Map(TIMER_EVENTS.map((event) => [event.id, event]));

/**
 * Takes any value, so it can narrow unchecked input; anything but a string is refused before the
 * lookup.
 */
export const isTimerEventId = (value: unknown): value is TimerEventId =>
  typeof value === 'string' && eventsById.has(value);

/**
 * For callers that hold an id they expect to exist: an unknown one throws, while the predicates
 * further down just answer false. Use `isTimerEventId` first where the id may be foreign.
 */
export function getTimerEvent(id: string): TimerEvent {
  const event = eventsById.get(id);
  if (!event) throw new Error(`Unknown timer event: ${id}`);
  return event;
}

export function timerEventName(id: string, language: Language): string {
  const event = getTimerEvent(id);
  // Any language other than `zh` reads the English name.
  return language === 'zh' ? event.nameZh : event.nameEn;
}

/**
 * The parameters are checked against the known ids, but the result is a set of plain strings, so
 * `has` accepts an id of any origin.
 */
const idSet = (...ids: TimerEventId[]): ReadonlySet<string> => new Set(ids);

export const BLD_EVENT_IDS = idSet('333bld', '333mbld', '333ni', '444bld', '555bld', '666bld', '777bld');
/**
 * Derived from the groups, so a new `cfop` or `ll` row joins by itself, and through this set also
 * `CUBE_ORDER_3_EVENTS` below.
 */
export const TRAINING_EVENT_IDS: ReadonlySet<string> = new Set(
  TIMER_EVENTS.filter((event) => event.group === 'cfop' || event.group === 'll').map((event) => event.id),
);
/**
 * Training events count as 3x3x3 unless excluded here; `eg1` and `eg2` are, since they have order
 * 2 in the next map. A training event for another cube needs the same two entries. `333mbld` is
 * left out on purpose of `eventCubeOrder`, which gives no order for several cubes.
 */
export const CUBE_ORDER_3_EVENTS: ReadonlySet<string> = new Set([
  ...idSet('333', '333oh', '333bld', '333ni', '333fm', '333mr', 'sphere'),
  ...[...TRAINING_EVENT_IDS].filter((id) => id !== 'eg1' && id !== 'eg2'),
]);

/**
 * Read only after `CUBE_ORDER_3_EVENTS` has missed, so an id present in both would come out as 3.
 */
const otherCubeOrders: ReadonlyMap<string, number> = new Map<TimerEventId, number>([
  ['222', 2],
  ['eg1', 2],
  ['eg2', 2],
  ['444', 4],
  ['444bld', 4],
  ['555', 5],
  ['555bld', 5],
  ['666', 6],
  ['666bld', 6],
  ['777', 7],
  ['777bld', 7],
]);

/** Layers along an edge of the cube this event is solved on; none where it is no cube, or several. */
export const eventCubeOrder = (id: string): number | undefined =>
  CUBE_ORDER_3_EVENTS.has(id) ? 3 : otherCubeOrders.get(id);

export const isBldEvent = (id: string): boolean => BLD_EVENT_IDS.has(id);
export const isTrainingEvent = (id: string): boolean => TRAINING_EVENT_IDS.has(id);
export const isEvent333 = (id: string): boolean => id === '333';
export const isEvent333OrOh = (id: string): boolean => id === '333' || id === '333oh';
/**
 * True for `333`, `333mr` or `oll`; false for `333mbld`, which has no single cube order, and for
 * ids not in the list.
 */
export const is3x3NonFmcEvent = (id: string): boolean => CUBE_ORDER_3_EVENTS.has(id) && id !== '333fm';
/**
 * Of the events that pass the check above, this drops `333bld` and `333ni`.
 */
export const is3x3SightedEvent = (id: string): boolean => is3x3NonFmcEvent(id) && !isBldEvent(id);

export interface TrainingScrambleType {
  /**
   * `wca` is no event id: it marks the ordinary scramble, whose `event` is `333`. In the other
   * rows `id` and `event` are equal.
   */
  readonly id: 'wca' | TimerEventId;
  readonly event: TimerEventId;
}

/**
 * Every training event but `eg1` and `eg2`, listed by hand. A new training row that is not entered
 * here gets no scramble type, and `scrambleTypeOfEvent` treats it as a puzzle of its own.
 */
const trainingTypeIds = [
  ...(['cross', 'f2l', 'll', 'oll', 'pll', 'coll', 'cmll', 'zbll', 'cll', 'ell', 'eocp'] as const),
  ...(['2gll', 'ollcp', 'zzll', 'zbls', 'lse', 'l10p'] as const),
];

/** What a 3x3x3 can be scrambled to: the competition's own scramble, or one stage of a method. */
export const TRAINING_SCRAMBLE_TYPES: readonly TrainingScrambleType[] = Object.freeze([
  { id: 'wca', event: '333' },
  ...trainingTypeIds.map((id) => ({ id, event: id })),
]);

/**
 * Splits an event into the puzzle to scramble and, for a 3x3x3, the kind of scramble. `oll` gives
 * puzzle `333` with type `oll`, and `333` gives `333` with `wca`. Events outside the table, such
 * as `333oh` or `eg1`, come back as their own puzzle with no type.
 */
export function scrambleTypeOfEvent(event: TimerEventId): {
  puzzle: TimerEventId;
  scrambleType?: TrainingScrambleType['id'];
} {
  const type = TRAINING_SCRAMBLE_TYPES.find((row) => row.event === event);
  return type ? { puzzle: '333', scrambleType: type.id } : { puzzle: event };
}
