/** The official world records that personal bests are set against. They are part of the app and never fetched. */
import type { TimerEventId } from '../catalogue/timer-events.ts';

export const WORLD_RECORDS_AS_OF = '2026-01-15';

/**
 * Times are in milliseconds, so 3130 is 3.13 seconds. Both times are optional: a reader must be
 * ready for a text in their place, or for no average at all, as with 333mbld.
 */
export interface WorldRecord {
  readonly event: TimerEventId;
  readonly wrSingleMs?: number;
  /** In place of a time where the record is none. */
  readonly singleText?: string;
  readonly wrSingleHolder?: string;
  readonly wrSingleDate: string;
  readonly wrAverageMs?: number;
  readonly averageText?: string;
  readonly wrAverageHolder?: string;
  readonly wrAverageDate?: string;
}

/**
 * Each time is followed by its own date. The compiler cannot tell a single from an average here,
 * as both are plain numbers, so the order of the arguments has to be kept by hand.
 */
const timed = (
  event: TimerEventId,
  wrSingleMs: number,
  wrSingleDate: string,
  wrAverageMs: number,
  wrAverageDate: string,
): WorldRecord => ({ event, wrSingleMs, wrSingleDate, wrAverageMs, wrAverageDate });

/**
 * The two rows written out in full have results that are not a plain time, so they carry texts and
 * leave the millisecond fields unset.
 */
const rows: readonly WorldRecord[] = [
  timed('333', 3130, '2018-11-24', 4860, '2024-09-29'),
  timed('222', 430, '2023-04-29', 990, '2024-04-21'),
  timed('444', 15_710, '2023-08-26', 19_380, '2024-09-15'),
  timed('555', 31_650, '2024-09-15', 34_760, '2024-09-15'),
  timed('666', 59_740, '2024-08-04', 63_760, '2024-08-04'),
  timed('777', 93_800, '2024-09-29', 97_080, '2024-09-29'),
  timed('333oh', 4860, '2024-04-21', 7410, '2024-04-21'),
  timed('333bld', 12_000, '2023-04-15', 14_050, '2024-03-10'),
  {
    event: '333fm',
    singleText: '16 moves',
    wrSingleDate: '2019-06-15',
    averageText: '20.00 moves (mo3)',
    wrAverageDate: '2019-06-16',
  },
  timed('clock', 2970, '2024-05-19', 3950, '2024-05-19'),
  timed('mega', 24_420, '2023-12-09', 27_220, '2024-08-31'),
  timed('pyra', 730, '2018-03-31', 1730, '2024-08-04'),
  timed('skewb', 770, '2022-04-09', 1770, '2024-09-01'),
  timed('sq1', 3690, '2024-04-13', 5260, '2024-04-13'),
  timed('444bld', 51_960, '2023-08-04', 60_570, '2023-08-04'),
  timed('555bld', 124_980, '2024-08-31', 137_030, '2024-08-31'),
  { event: '333mbld', singleText: '62/65 in 57:47', wrSingleDate: '2022-05-21' },
];

/**
 * One row for each event: were an event listed twice, the later row would win. The rows are shared
 * by all callers, hence frozen.
 */
export const WORLD_RECORDS: ReadonlyMap<string, WorldRecord> = new Map(
  rows.map((row) => [row.event, Object.freeze(row)]),
);

/**
 * Takes any string, and gives undefined for an event that has no row.
 */
export const worldRecordFor = (event: string): WorldRecord | undefined => WORLD_RECORDS.get(event);
