/*
 * Puts rank badges beside the timer's digits. The result, the settings and the account come from
 * the root store, the phase from the timer driver, and the badges receive a time only while the
 * digits show a finished result.
 */
import { useSyncExternalStore } from 'react';
import { wcaRankService } from '../../account/ranks/rank-service.ts';
import { WcaRankBadges } from '../../account/ranks/wca-rank-badges.tsx';
import { effectiveTimeMs } from '../../records/timer-records.ts';
import type { TimerState } from '../../timer/timer-machine.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { settingsOf, shownResult } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { accountWcaId, useAccountCountry } from './use-account-country.ts';

/** An idle timer may show a result too: one that was typed, or brought back. */
const showsResult = ({ phase, inspectionStartedAtMs }: TimerState): boolean =>
  phase === 'stopped' || phase === 'idle' || (phase === 'holding' && inspectionStartedAtMs === null);

/** The ranks of the very result that the digits show. */
function ResultRanks() {
  const { timerDriver } = useApp();
  const { event, timingEnabled, language, rankScopes, rankCountry } = useRoot(settingsOf);
  const result = useRoot(shownResult);
  // The snapshot is a plain boolean, so the driver's notifications cause a render when it flips
  // and not at every change of the machine.
  const isShown = useSyncExternalStore(timerDriver.subscribe, () => showsResult(timerDriver.machine)) && timingEnabled;
  const hasTime = isShown && result && result.penalty !== 'DNF' && result.penalty !== 'DNS';
  // Without a time centis is undefined, yet the badges stay mounted. Milliseconds are rounded to
  // hundredths: 12346 becomes 1235. The account's country goes before the one in the settings,
  // which also serves while the former is still "".
  return (
    <WcaRankBadges
      host={wcaRankService}
      eventId={event}
      centis={hasTime ? Math.round(effectiveTimeMs(result) / 10) : undefined}
      type="single"
      country={useAccountCountry() || rankCountry}
      isZh={language === 'zh'}
      scopes={rankScopes}
      wcaId={useRoot(accountWcaId)}
    />
  );
}

export const subject: Subject = { places: { besideDigits: ResultRanks } };
