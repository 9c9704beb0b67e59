/*
 * Shows where an official scramble came from: its competition, the marks that people left on it
 * and the progress through a small pool. OfficialOrigin reads the current slot from the root store
 * and passes its real record down, CompetitionOrigin turns that record into a source row with a
 * name, a country and a link, and Marks fills the row from the shared marks cache. The record
 * alone is enough for a first row; the competition index and the marks arrive later and refine it.
 */
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { useStore } from 'zustand';
import { type TimerEventId, timerEventName } from '../../catalogue/timer-events.ts';
import { fromWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { competitionSlotId } from '../../scramble/official/competition-slots.ts';
import { marksCache } from '../../scramble/official/marks/marks-cache.ts';
import { ScrambleMarks } from '../../scramble/official/marks/scramble-marks-chip.tsx';
import type { CompetitionScramble } from '../../scramble/official/official-rows.ts';
import { OFFICIAL_SCRAMBLE_TEXTS } from '../../scramble/official/official-scramble-texts.ts';
import { ScrambleSourceRow } from '../../scramble/official/panels/scramble-source-row.tsx';
import { useLoaded } from '../../scramble/official/panels/use-loaded.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import {
  loadCompetitionIndex,
  loadCompetitionNamesZh,
  localizeCompetitionName,
} from '../../server/competitions/competition-index.ts';
import { useToolsTarget } from '../account/use-tools-target.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { languageOf, ownerKey, settingsOf } from '../core/root-selectors.ts';
import { poolProgress } from './official-pool.ts';

/**
 * Marks opens and closes under this id in the root store's openOverlay, which holds one id at a
 * time.
 */
const OVERLAY = 'timer.wca-scramble-marks';

/** Whoever steps through the scrambles doesn't ask for the marks of each. */
const MARKS_WAIT_MS = 400;

/**
 * Four digits, four capitals and two digits, such as 2003ABCD01. A mark whose id has another form
 * is still listed, but without a link to a person's page.
 */
const WCA_ID = /^\d{4}[A-Z]{4}\d{2}$/;

/** Under an official scramble: its competition, its marks and the progress through a small pool. */
export function OfficialOrigin() {
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  const record = slot?.currentReal;
  if (!record) return null;
  // The key gives each slot a Marks of its own, so a change of slot unmounts the old one, which
  // drops its pending load and closes its overlay.
  return (
    <CompetitionOrigin record={record} event={slot.event} opensInTools>
      <Marks key={slot.id} record={record} />
    </CompetitionOrigin>
  );
}

interface CompetitionOriginProps {
  record: CompetitionScramble;
  event: TimerEventId;
  /** Otherwise in the browser, which leaves a battle on the screen. */
  opensInTools?: boolean;
  children?: ReactNode;
}

export function CompetitionOrigin({ record, event, opensInTools = false, children }: CompetitionOriginProps) {
  const { commands } = useApp();
  const inTools = useToolsTarget()(`/scramble/gen?comp=${encodeURIComponent(record.competitionId)}`);
  // Keeps the target's address and replaces what a click does. Without a target both links stay
  // empty.
  const inBrowser = inTools && { ...inTools, onNavigate: () => void commands.openExternalLink(inTools.href) };
  const language = useRoot(languageOf);
  const index = useLoaded(loadCompetitionIndex);
  // The names are fetched for Chinese alone. Here they are read just for their failure; the name
  // itself comes from localizeCompetitionName.
  const names = useLoaded(language === 'zh' ? loadCompetitionNamesZh : undefined);
  // As an effect event it sees the latest load states without being run by them: a failed file is
  // retried when the record changes, not as soon as it fails again, which would loop while the
  // network is down.
  const loadMissing = useEffectEvent(() => {
    for (const file of [index, names]) if (file.hasFailed) file.retry();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each scramble is an occasion to ask again
  useEffect(() => loadMissing(), [record]);
  // Until the index is there, or when it lacks this id, the name falls back to the record's own
  // and the country stays undefined.
  const competition = index.value?.find(({ id }) => id === record.competitionId);
  return (
    <ScrambleSourceRow
      slot={record}
      competitionName={localizeCompetitionName(
        record.competitionId,
        competition?.name ?? record.competitionName,
        language,
      )}
      page={opensInTools ? inTools : inBrowser}
      title={OFFICIAL_SCRAMBLE_TEXTS[opensInTools ? 'viewCompetition' : 'competition'][language]}
      country={competition?.country}
      eventLabel={timerEventName(fromWcaEventId(record.eventId) ?? event, language)}
    >
      {children}
    </ScrambleSourceRow>
  );
}

function Marks({ record }: { record: CompetitionScramble }) {
  const { root } = useApp();
  const toolsTarget = useToolsTarget();
  const owner = useRoot(ownerKey);
  // A scramble that the cache has no entry for counts as zero marks with an empty list.
  const { count = 0, marks = [] } = useStore(marksCache.known, (known) => known[competitionSlotId(record)]) ?? {};
  // A record that is replaced within the wait sends no request, since the cleanup clears the
  // timeout. A failed load leaves the row as it is and is logged for debugging.
  useEffect(() => {
    const load = () => marksCache.loadMarks(record).catch((error) => console.debug('[timer] marks not loaded:', error));
    const wait = setTimeout(load, MARKS_WAIT_MS);
    return () => {
      clearTimeout(wait);
      setOverlayOpen(root, false, OVERLAY);
    };
  }, [record, root]);
  // Times are kept in hundredths and formatted from milliseconds, so a timeCs of 1234 is passed on
  // as 12340. The date is the UTC day; an invalid one turns into null in toJSON and ends as an
  // empty label.
  return (
    <ScrambleMarks
      language={useRoot(languageOf)}
      markCount={count}
      marked={marks.some(({ wcaId }) => wcaId === owner)}
      marks={marks.map((mark) => ({
        ...mark,
        page: WCA_ID.test(mark.wcaId) ? toolsTarget(`/wca/persons/${mark.wcaId}`) : undefined,
        timeLabel: mark.timeCs === null ? '' : formatSolveTime(mark.timeCs * 10),
        dateLabel: new Date(mark.createdAt).toJSON()?.slice(0, 10) ?? '',
      }))}
      allMarksPage={toolsTarget('/timer/marks')}
      open={useRoot((state) => state.openOverlay === OVERLAY)}
      onOpenChange={(open) => setOverlayOpen(root, open, OVERLAY)}
      progress={poolProgress(useRoot(settingsOf))}
      viewportBottomInset={useRoot((state) => state.bottomInset)}
    />
  );
}
