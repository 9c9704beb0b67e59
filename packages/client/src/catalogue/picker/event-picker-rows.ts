/** Every event of the timer as the picker shows it: its own order and groups, each with a picture or a short label. */
import { getTimerEvent, type TimerEventId } from '../timer-events.ts';
import { toWcaStyleEventId } from '../wca-event-ids.ts';

/**
 * An event ready for the menu, with both names still in it; `pickerGroupsIn` later picks one
 * language. A missing picture or short label is an absent key.
 */
export interface TimerEventPickerItem {
  readonly id: TimerEventId;
  readonly nameEn: string;
  readonly nameZh: string;
  readonly iconClass?: string;
  readonly textLabel?: string;
}

export interface TimerEventPickerGroup {
  readonly id: 'wca' | 'other';
  readonly nameEn: string;
  readonly nameZh: string;
  readonly items: readonly TimerEventPickerItem[];
}

/**
 * What is decided here about an event. Its names, and often its picture, come from
 * `getTimerEvent`, so they are not repeated in the rows.
 */
export interface TimerEventPickerRow {
  readonly id: TimerEventId;
  readonly group: 'wca' | 'other';
  readonly iconClass?: string;
  /** Shows the picture of this event instead of its own. */
  readonly iconEvent?: TimerEventId;
  readonly textLabel?: string;
}

/**
 * The order here is the order in the menu. A misspelt id fails to compile, but an event that is
 * left out does not.
 */
const wcaRows: readonly TimerEventId[] = [
  '333',
  '222',
  '444',
  '555',
  '666',
  '777',
  '333bld',
  '333fm',
  '333oh',
  'mega',
  'pyra',
  'clock',
  'skewb',
  'sq1',
  '444bld',
  '555bld',
  '333mbld',
  'magic',
  'mmagic',
];
/** Each event with the label that stands in for a picture, where it has none. */
const otherRows: readonly (readonly [TimerEventId, string?])[] = [
  ['333ni'],
  ['333mr'],
  ['sphere', 'Sphere'],
  ['666bld', '6BLD'],
  ['777bld', '7BLD'],
  ['r3', 'R3'],
  ['r4', 'R4'],
  ['r5', 'R5'],
  ['cross', 'Cross'],
  ['f2l', 'F2L'],
  ['ll', 'LL'],
  ['oll', 'OLL'],
  ['pll', 'PLL'],
  ['coll', 'COLL'],
  ['cmll', 'CMLL'],
  ['zbll', 'ZBLL'],
  ['cll', 'CLL'],
  ['ell', 'ELL'],
  ['eocp', 'EOCP'],
  ['2gll', '2GLL'],
  ['ollcp', 'OLLCP'],
  ['zzll', 'ZZLL'],
  ['zbls', 'ZBLS'],
  ['lse', 'LSE'],
  ['l10p', 'L10P'],
  ['eg1', 'EG-1'],
  ['eg2', 'EG-2'],
  ['custom', 'Custom'],
  ['fto'],
  ['kilominx'],
  ['gear'],
  ['ivy'],
  ['redi'],
  ['mpyram'],
  ['pyraminx_duo', 'Duo'],
  ['superz', 'SuperZ'],
  ['dogic', 'Dogic'],
  ['octahedron4', 'Octa4'],
  ['dinoskewb', 'DinoSk'],
  ['cube3dino', '3Dino'],
  ['lattice', 'Lat'],
  ['hyperx', 'HyperX'],
  ['latticex', 'LatX'],
  ['masterbrilic', 'MBrilic'],
  ['masterftov2', 'FTOv2'],
  ['quadx', 'QuadX'],
  ['dinoocta', 'DinoOct'],
  ['fto5', 'FTO5'],
  ['eto', 'ETO'],
  ['radiocrystal', 'RadioCr'],
  ['cube3skewb', '3Skewb'],
  ['heliskewb', 'HeliSk'],
  ['comboctahedron', 'Combo'],
  ['circoradiolarian', 'Circo'],
  ['icosababyface', 'Icosa'],
  ['cube3heli', '3Heli'],
];

/**
 * Spreading `undefined` or `false` adds nothing, so a row carries just the keys that apply to it:
 * `['fto']` becomes an id and a group alone. Two events get their picture here: 333ni borrows that
 * of 333bld, and 333mr names its own class.
 */
export const TIMER_EVENT_PICKER_ROWS: readonly TimerEventPickerRow[] = Object.freeze([
  ...wcaRows.map((id) => ({ id, group: 'wca' as const })),
  ...otherRows.map(([id, textLabel]) => ({
    id,
    group: 'other' as const,
    ...(textLabel && { textLabel }),
    ...(id === '333ni' && { iconEvent: '333bld' as const }),
    ...(id === '333mr' && { iconClass: 'unofficial-333_mirror_blocks' }),
  })),
]);

/**
 * The first match wins: the row's own class, then the event it borrows from, then the event's own
 * icon. After that a WCA row gets a class made from its id, while another row gets none and relies
 * on its short label.
 */
function iconClassOf(row: TimerEventPickerRow): string | undefined {
  if (row.iconClass) return row.iconClass;
  if (row.iconEvent) return `event-${toWcaStyleEventId(row.iconEvent)}`;
  return getTimerEvent(row.id).icon ?? (row.group === 'wca' ? `event-${toWcaStyleEventId(row.id)}` : undefined);
}

/**
 * Joins a row with the names of its event. Frozen, because every picker shares the same items.
 */
function pickerItem(row: TimerEventPickerRow): TimerEventPickerItem {
  const { id, nameEn, nameZh } = getTimerEvent(row.id);
  const iconClass = iconClassOf(row);
  return Object.freeze({
    id,
    nameEn,
    nameZh,
    ...(iconClass && { iconClass }),
    ...(row.textLabel && { textLabel: row.textLabel }),
  });
}

/**
 * Filtering keeps the order of the rows, so the two lists above decide the order within each
 * group.
 */
const pickerGroup = (id: 'wca' | 'other', nameEn: string, nameZh: string): TimerEventPickerGroup =>
  Object.freeze({
    id,
    nameEn,
    nameZh,
    items: Object.freeze(TIMER_EVENT_PICKER_ROWS.filter((row) => row.group === id).map(pickerItem)),
  });

/**
 * Built once, as the module loads, so the rows and helpers it uses must stand above it.
 */
export const TIMER_EVENT_PICKER_GROUPS: readonly TimerEventPickerGroup[] = Object.freeze([
  pickerGroup('wca', 'WCA events', 'WCA 项目'),
  pickerGroup('other', 'Other puzzles', '其他项目'),
]);
