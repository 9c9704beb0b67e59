import type { LocalizedText } from '../../base/localized-text.ts';
import type { Scramble222Mode, Scramble222Type } from './timer-settings.ts';

/** What the 2x2 can be scrambled to: the whole puzzle or one of its case sets, in one of two styles. */

export const scramble222Modes: readonly Scramble222Mode[] = Object.freeze(['wca', 'optimal']);

export interface Scramble222TypeRow {
  readonly id: Scramble222Type;
  readonly label: LocalizedText;
  /** The state a scramble leaves tells this set, so official scrambles can be picked by it. */
  readonly wcaStateType: boolean;
  /** How the scramble library names the set. */
  readonly quarnel?: { readonly key: string; readonly length?: number };
}

const caseSet = (id: Scramble222Type, key: string, en: string, zh = en): Scramble222TypeRow => ({
  ...{ id, label: { en, zh }, wcaStateType: true, quarnel: { key } },
});

export const scramble222Types: readonly Scramble222TypeRow[] = Object.freeze([
  { id: 'full', label: { en: 'Full state', zh: '完整状态' }, wcaStateType: false },
  {
    id: '3gen',
    label: { en: '3-gen', zh: '三面随机转' },
    wcaStateType: false,
    quarnel: { key: '2223', length: 25 },
  },
  caseSet('eg', '222eg', 'EG'),
  caseSet('cll', '222eg0', 'CLL'),
  caseSet('eg1', '222eg1', 'EG1'),
  caseSet('eg2', '222eg2', 'EG2'),
  caseSet('tcllp', '222tcp', 'TCLL+'),
  caseSet('tclln', '222tcn', 'TCLL-'),
  caseSet('tcll', '222tc', 'TCLL'),
  caseSet('ls', '222lsall', 'LS'),
  caseSet('nobar', '222nb', 'No Bar', '无连色'),
]);

const scramble222TypeById: ReadonlyMap<string, Scramble222TypeRow> = new Map(
  scramble222Types.map((row) => [row.id, row]),
);

/** The choices with the random source. */
export const scramble222TypeIds: readonly Scramble222Type[] = Object.freeze(scramble222Types.map(({ id }) => id));

/** The choices with every other source. */
export const scramble222PoolTypeIds: readonly Scramble222Type[] = Object.freeze(
  scramble222Types.filter(({ id, wcaStateType }) => id === 'full' || wcaStateType).map(({ id }) => id),
);

export const isScramble222Mode = (value: unknown): value is Scramble222Mode =>
  scramble222Modes.some((mode) => mode === value);
export const isScramble222Type = (value: unknown): value is Scramble222Type =>
  typeof value === 'string' && scramble222TypeById.has(value);
export const isScramble222PoolType = (id: string): boolean => scramble222TypeById.get(id)?.wcaStateType ?? false;
