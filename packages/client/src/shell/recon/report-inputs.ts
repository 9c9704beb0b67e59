/** What the root screen gives every report, and what it does with what a report hands back. */
import { useMemo } from 'react';
import { siteOrigin } from '../../base/build-addresses.ts';
import { localizer } from '../../base/localized-text.ts';
import { isAttemptInactive } from '../../base/timer-phase.ts';
import { scrambleForReuse } from '../../catalogue/training-rotations.ts';
import type { ReplayApi } from '../../recon/links/replay-shares.ts';
import type { ReconstructHost } from '../../recon/report/recon-host.ts';
import type { ReconstructReportProps } from '../../recon/report/reconstruct-report.tsx';
import type { SolveRecord } from '../../records/timer-records.ts';
import { mobileApiUrl } from '../../server/addresses.ts';
import { platformFetcher } from '../../server/request.ts';
import type { AppServices } from '../app-services.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { activeSolves, languageOf, settingsOf, signedInSession } from '../core/root-selectors.ts';

/**
 * One object for both directions, creating a link here and loading one in the replay dialog.
 */
export const replayApi: ReplayApi = { apiUrl: mobileApiUrl, fetcher: platformFetcher };

/**
 * Brings a solve's scramble back to the timer. A solve with a blank scramble changes nothing and
 * shows no message.
 */
function takeScrambleFromReplay(services: AppServices, solve: SolveRecord): void {
  const { root, timerDriver, changes, queue, solveChanges } = services;
  // A running attempt must keep its scramble, and a change to the data that is still under way is
  // waited out. The user gets a message instead.
  if (!isAttemptInactive(timerDriver.machine.phase) || root.getState().mutationBusy) {
    changes.showToast(changes.copy.finishAttemptFirst);
  } else if (solve.scramble.trim()) {
    // Whatever was armed belongs to the old scramble, so it is cancelled before the queue gets
    // another.
    timerDriver.cancelArm();
    const { event, preScrT } = settingsOf(root.getState());
    // The scramble is prepared for the event and preScrT that are set now, which may differ from
    // those at the time of the solve.
    queue.replay(scrambleForReuse(solve, event, preScrT));
    solveChanges.closeSolveDetail();
    // The report may have been opened from the detail or from the recap, so both are closed before
    // the timer is in view.
    root.setState({ recapSolveId: undefined, view: 'timer' });
  }
}

/**
 * The report's access to the platform: clipboard, links and the gyro setting. It is memoized, so
 * the host keeps its identity until the language, the gyro setting or a service changes.
 */
function useReplayHost(): ReconstructHost {
  const { root, host, commands } = useApp();
  const language = useRoot(languageOf);
  const recordGyro = useRoot((state) => settingsOf(state).recordGyro);
  return useMemo(
    () => ({
      localize: localizer(language),
      writeClipboardText: (text) => host.writeClipboardText(text),
      async replayUrl(solve) {
        // The link code is fetched when a link is asked for, and the token is read after that, so
        // it is the session of that moment that counts. Signed out, the token is undefined.
        const { createReplayLink } = await import('../../recon/links/replay-links.ts');
        const token = signedInSession(root.getState())?.token;
        // In a build without a web site the link can still be pasted into the app.
        return createReplayLink(solve, { site: siteOrigin ?? location.origin, language, token }, replayApi);
      },
      recordGyro,
      onEnableGyro: () => void commands.changeSettings({ recordGyro: true }),
    }),
    [root, host, commands, language, recordGyro],
  );
}

/** For a solve of the shown list. */
export function useReportInputs(solve: SolveRecord): ReconstructReportProps {
  const services = useApp();
  // The history is that of the active solves, so a solve from elsewhere needs a history of its
  // own, as the replay report gives.
  return {
    solve,
    host: useReplayHost(),
    isZh: useRoot(languageOf) === 'zh',
    history: useRoot(activeSolves),
    onUseScramble: () => takeScrambleFromReplay(services, solve),
    // Memo time and feedback are handed to solveChanges without waiting for the outcome.
    onMemoApply: (memoMs) => void services.solveChanges.changeSolve(solve, { bld: { memoMs } }),
    onReconFeedback: (reconOk) => void services.solveChanges.changeSolve(solve, { reconOk }),
  };
}
