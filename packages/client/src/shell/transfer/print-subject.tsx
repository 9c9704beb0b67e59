/*
 * Prints the timer's present state from a snapshot taken once. When the dialogs place mounts
 * `SessionPrint`, its first render calls `snapshotOf`, which joins the store's state with the
 * running readout of the timer driver. The portal receives that snapshot, prints through the host
 * and closes the 'print' layer at its end; an error is reported under the same name.
 */
import { useState } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { formatScrambleForEvent } from '../../puzzles/others/square1-state.ts';
import { competitionSlotLabel } from '../../scramble/official/competition-slots.ts';
import type { CompetitionScramble } from '../../scramble/official/official-rows.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { localizeCompetitionName } from '../../server/competitions/competition-index.ts';
import { displayedTimes, resultDisplayText } from '../../timer/timer-readout.ts';
import { PrintPortal } from '../../transfer/print/print-portal.tsx';
import { printSourceLabel } from '../../transfer/print/print-texts.ts';
import type { PrintSnapshot } from '../../transfer/print/printable-session.tsx';
import type { AppServices } from '../app-services.ts';
import { useApp } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { activeSolves, settingsOf, shownResult } from '../core/root-selectors.ts';
import { reportFailedPiece, type Subject } from '../core/subject-loader.ts';

/**
 * Joins the localized competition name and the label of the scramble's slot with a middle dot, for
 * use as the origin in the source line.
 */
function originOf(record: CompetitionScramble, language: Language): string {
  const { competitionId, competitionName, roundTypeId, groupId, scrambleNumber, isExtra } = record;
  const name = localizeCompetitionName(competitionId, competitionName, language);
  return `${name} · ${competitionSlotLabel(roundTypeId, groupId, scrambleNumber, isExtra)}`;
}

/**
 * The store's state is read once at the top, so solves, scramble and settings in a snapshot belong
 * to the same moment; only the times come from outside it.
 */
function snapshotOf({ root, timerDriver }: AppServices): PrintSnapshot {
  const state = root.getState();
  const settings = settingsOf(state);
  const { event, language } = settings;
  const database = state.timerData?.database;
  const slot = currentScrambleSlot(state.scrambleHistory);
  // Only a slot that carries a real competition scramble has an origin; otherwise
  // `printSourceLabel` gets undefined.
  const origin = slot?.currentReal ? originOf(slot.currentReal, language) : undefined;
  const times = displayedTimes(timerDriver.machine, timerDriver.nowMs, settings.inspectionSec);
  // `times` is spread after the settings, so on a shared key the displayed time wins.
  return {
    currentResult: resultDisplayText({ ...settings, ...times }, shownResult(state)),
    currentScramble: formatScrambleForEvent(event, slot?.scramble ?? ''),
    currentScrambleSource: printSourceLabel(state.scrambleSource, language, origin),
    event,
    language,
    sessionName: database?.sessions.find(({ id }) => id === database.activeSessionId)?.name,
    solves: activeSolves(state),
    generatedAt: Date.now(),
  };
}

function SessionPrint() {
  const services = useApp();
  // The lazy initializer runs on the first render only. A later render, such as after a new solve,
  // leaves the page and its `generatedAt` as they were.
  const [snapshot] = useState(() => snapshotOf(services));
  return (
    <PrintPortal
      snapshot={snapshot}
      transport={(title) => services.host.print(title)}
      onError={(error) => reportFailedPiece(services, error, 'print')}
      onEnd={() => closeLayer(services.root, 'print')}
    />
  );
}

/** The current event of the active session on paper. */
export const subject: Subject = { places: { dialogs: SessionPrint } };
