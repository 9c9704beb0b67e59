/** The app's event ids beside those of the World Cube Association. */
import { isTimerEventId, type TimerEventId } from './timer-events.ts';

/**
 * Only one-to-one pairs belong here, because the list is also read backwards.
 */
const renames = [
  ['333bld', '333bf'],
  ['333mbld', '333mbf'],
  ['444bld', '444bf'],
  ['555bld', '555bf'],
  ['mega', 'minx'],
  ['pyra', 'pyram'],
] as const satisfies readonly (readonly [TimerEventId, string])[];

export const WCA_STYLE_RENAMES: ReadonlyMap<string, string> = new Map(renames);
const appIds: ReadonlyMap<string, string> = new Map(renames.map(([app, wca]) => [wca, app]));

const sameInBoth = [
  ...(['222', '333', '444', '555', '666', '777', '333oh', '333fm', 'skewb', 'sq1', 'clock'] as const),
] satisfies TimerEventId[];

/**
 * Two extra events share `333`, so this map can't be inverted; `appIds` is built from `renames`
 * instead.
 */
export const WCA_EVENT_IDS: ReadonlyMap<string, string> = new Map<TimerEventId, string>([
  ...sameInBoth.map((id): [TimerEventId, string] => [id, id]),
  ...renames,
  ['333mr', '333'],
  ['333ni', '333'],
]);
const officialIds: ReadonlySet<unknown> = new Set(WCA_EVENT_IDS.values());

/**
 * Unlike `toWcaEventId`, this always gives a string: `333ni` and `666bld` pass through unchanged,
 * where the other gives `333` and undefined.
 */
export const toWcaStyleEventId = (id: string): string => WCA_STYLE_RENAMES.get(id) ?? id;

/** Reads either form: "333bf" and "333bld" both name `333bld`. */
export function fromWcaEventId(text: string): TimerEventId | undefined {
  // An id that is the same in both forms, or already the app's, falls through to the check below.
  const id = appIds.get(text) ?? text;
  return isTimerEventId(id) ? id : undefined;
}

export const toWcaEventId = (id: string): string | undefined => WCA_EVENT_IDS.get(id);
export const hasWcaEventId = (id: string): boolean => WCA_EVENT_IDS.has(id);
/**
 * Tests the official form, so `333bld` is refused and `333bf` accepted.
 */
export const isWcaEventId = (value: unknown): value is string => officialIds.has(value);
