import { type ReactNode, useEffect } from 'react';
import { useStore } from 'zustand';
import { type TimerEventId, timerEventName } from '../../catalogue/timer-events.ts';
import { fromWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { competitionSlotId } from '../../scramble/official/competition-slots.ts';
import { marksCache } from '../../scramble/official/marks/marks-cache.ts';
import { ScrambleMarks } from '../../scramble/official/marks/scramble-marks-chip.tsx';
import type { CompetitionScramble } from '../../scramble/official/official-rows.ts';
import { ScrambleSourceRow } from '../../scramble/official/panels/scramble-source-row.tsx';
import { useLoaded } from '../../scramble/official/panels/use-loaded.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import {
  loadCompetitionIndex,
  loadCompetitionNamesZh,
  localizeCompetitionName,
} from '../../server/competitions/competition-index.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { languageOf, ownerKey, settingsOf } from '../core/root-selectors.ts';
import { practiceProgress } from './official-pool.ts';

const OVERLAY = 'timer.wca-scramble-marks';

/** Whoever steps through the scrambles doesn't ask for the marks of each. */
const MARKS_WAIT_MS = 400;

/** Under an official scramble: its competition, its marks and the progress through a small pool. */
export function OfficialOrigin() {
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  const record = slot?.currentReal;
  if (!record) return null;
  return (
    <CompetitionOrigin record={record} event={slot.event}>
      <Marks key={slot.id} record={record} />
    </CompetitionOrigin>
  );
}

export function CompetitionOrigin(props: { record: CompetitionScramble; event: TimerEventId; children?: ReactNode }) {
  const { record, event, children } = props;
  const language = useRoot(languageOf);
  const index = useLoaded(loadCompetitionIndex).value;
  useLoaded(language === 'zh' ? loadCompetitionNamesZh : undefined);
  const competition = index?.find(({ id }) => id === record.competitionId);
  return (
    <ScrambleSourceRow
      slot={record}
      competitionName={localizeCompetitionName(
        record.competitionId,
        competition?.name ?? record.competitionName,
        language,
      )}
      country={competition?.country}
      eventLabel={timerEventName(fromWcaEventId(record.eventId) ?? event, language)}
    >
      {children}
    </ScrambleSourceRow>
  );
}

function Marks({ record }: { record: CompetitionScramble }) {
  const { root } = useApp();
  const owner = useRoot(ownerKey);
  const { count = 0, marks = [] } = useStore(marksCache.known, (known) => known[competitionSlotId(record)]) ?? {};
  useEffect(() => {
    const load = () => marksCache.loadMarks(record).catch((error) => console.debug('[timer] marks not loaded:', error));
    const wait = setTimeout(load, MARKS_WAIT_MS);
    return () => {
      clearTimeout(wait);
      setOverlayOpen(root, false, OVERLAY);
    };
  }, [record, root]);
  return (
    <ScrambleMarks
      language={useRoot(languageOf)}
      markCount={count}
      marked={marks.some(({ wcaId }) => wcaId === owner)}
      marks={marks.map((mark) => ({
        ...mark,
        timeLabel: mark.timeCs === null ? '' : formatSolveTime(mark.timeCs * 10),
        dateLabel: new Date(mark.createdAt).toJSON()?.slice(0, 10) ?? '',
      }))}
      open={useRoot((state) => state.openOverlay === OVERLAY)}
      onOpenChange={(open) => setOverlayOpen(root, open, OVERLAY)}
      progress={practiceProgress(useRoot(settingsOf))}
      viewportBottomInset={useRoot((state) => state.bottomInset)}
    />
  );
}
