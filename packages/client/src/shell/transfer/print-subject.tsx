import { useState } from 'react';
import { formatScrambleForEvent } from '../../puzzles/others/square1-state.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { displayedTimes, resultDisplayText } from '../../timer/timer-readout.ts';
import { PrintPortal } from '../../transfer/print/print-portal.tsx';
import { printSourceLabel } from '../../transfer/print/print-texts.ts';
import type { PrintSnapshot } from '../../transfer/print/printable-session.tsx';
import type { AppServices } from '../app-services.ts';
import { useApp } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { activeSolves, settingsOf } from '../core/root-selectors.ts';
import { reportFailedPiece, type Subject } from '../core/subject-loader.ts';

function snapshotOf({ root, driver }: AppServices): PrintSnapshot {
  const state = root.getState();
  const settings = settingsOf(state);
  const { event, language } = settings;
  const database = state.timerData?.database;
  const times = displayedTimes(driver.machine, driver.nowMs, settings.inspectionSec);
  return {
    currentResult: resultDisplayText({ ...settings, ...times }, state.lastResult),
    currentScramble: formatScrambleForEvent(event, currentScrambleSlot(state.scrambleHistory)?.scramble ?? ''),
    currentScrambleSource: printSourceLabel(state.scrambleSource, language),
    event,
    language,
    sessionName: database?.sessions.find(({ id }) => id === database.activeSessionId)?.name,
    solves: activeSolves(state),
    generatedAt: Date.now(),
  };
}

function SessionPrint() {
  const services = useApp();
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
