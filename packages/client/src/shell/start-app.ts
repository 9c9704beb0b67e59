/** What begins with the app and lasts as long as the page. */

import { isAttemptInactive } from '../base/timer-phase.ts';
import { eventMenu } from '../catalogue/picker/event-picker.tsx';
import { picturesDrawn } from '../pictures/use-preview-picture.ts';
import { scrambleSourceMenu } from '../scramble/controls/scramble-source-select.tsx';
import { firstScrambleSource } from '../scramble/first-source.ts';
import { currentScrambleSlot } from '../scramble/scramble-slots.ts';
import { compactSelectPopup } from '../ui/popups/compact-select.tsx';
import { ignoreSecondTapOnWhatIsGone } from '../ui/second-tap.ts';
import type { AppServices } from './app-services.ts';
import { closeStrayLayers } from './core/layers.ts';
import { historyBesideTimer, settingsOf, timerLive } from './core/root-selectors.ts';
import type { RootState } from './core/root-store.ts';
import {
  applyLanguageAndTheme,
  subscribePresses,
  subscribeViewportHeight,
  subscribeWideScreen,
} from './core/system-state.ts';
import { moreMenuList } from './menu/more-menu.tsx';
import { moreMenuItems } from './menu/timer-menu.tsx';
import { whenTimerRests } from './timer/timer-rest.ts';
import { listenForKeys } from './timer/timer-shortcuts.ts';

function followNetwork({ host, root }: AppServices): void {
  const tell = (connected: boolean) => root.setState({ networkState: connected ? 'online' : 'offline' });
  host.getNetworkStatus().then(tell, () => tell(navigator.onLine));
  host.addNetworkListener(tell);
}

/** When there is no more room for both, an attempt under way keeps the screen and the history goes. */
const followWideScreen = ({ root, timerDriver }: AppServices): void =>
  subscribeWideScreen((wideScreen) => {
    const isAttempting = historyBesideTimer(root.getState()) && !isAttemptInactive(timerDriver.machine.phase);
    root.setState(isAttempting && !wideScreen ? { wideScreen, view: 'timer' } : { wideScreen });
  });

/** All that decides where the next scramble comes from. */
const scrambleInputs: readonly ((state: RootState) => unknown)[] = [
  settingsOf,
  timerLive,
  (state) => state.scrambleSource,
  (state) => state.playerMode,
  (state) => state.drillSelection,
  (state) => state.account,
];

/** Settings reach the page, the timer and the scrambles as soon as they change, whoever changed them. */
function followSettings({ root, timerDriver, queue }: AppServices): void {
  root.subscribe((state, before) => {
    if (state.timerData && settingsOf(state) !== settingsOf(before)) applyLanguageAndTheme(settingsOf(state));
    const hasMoved = !before.timerData || scrambleInputs.some((input) => input(state) !== input(before));
    if (state.timerData && hasMoved) queue.follow();
    timerDriver.inputsChanged();
  });
}

function warmUpSounds({ root, sounds }: AppServices): void {
  const warmUp = () => {
    const { soundsEnabled, inspectionBeepAt } = settingsOf(root.getState());
    if (soundsEnabled || inspectionBeepAt.length > 0) sounds.warmupSound();
  };
  subscribePresses(warmUp);
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') sounds.cancelVoice();
  });
}

/** Resolves when the first state that fits has been drawn. */
const afterFirst = ({ root }: AppServices, fits: (state: RootState) => boolean): Promise<void> =>
  new Promise((resolve) => {
    const unsubscribe = root.subscribe((state) => {
      if (!fits(state)) return;
      unsubscribe();
      // A hidden page has no frames.
      if (document.hidden) resolve();
      else requestAnimationFrame(() => setTimeout(resolve));
    });
  });

const hasScramble = ({ scrambleHistory }: RootState): boolean =>
  (currentScrambleSlot(scrambleHistory)?.availability ?? 'loading') !== 'loading';

/** A source that gets no answer must not keep the menu from which another is chosen. */
const longestWaitMs = 10_000;

/** The network is the first scramble's and its picture's alone, until they are there. */
const afterFirstScramble = (services: AppServices): Promise<void> =>
  Promise.race([
    afterFirst(services, hasScramble).then(picturesDrawn),
    new Promise<void>((resolve) => setTimeout(resolve, longestWaitMs)),
  ]);

/** The menus of the first screen; one that fails is tried again when it is opened. */
const fetchMenus = () =>
  Promise.allSettled(
    [eventMenu, scrambleSourceMenu, moreMenuList, moreMenuItems, compactSelectPopup].map((menu) => menu()),
  );

/** One at a time, and never during an attempt. What fails is tried again when it is opened. */
async function fetchInRests(services: AppServices, pieces: readonly (() => Promise<unknown>)[]): Promise<void> {
  for (const fetchPiece of pieces) {
    await whenTimerRests(services);
    await fetchPiece().catch(() => {});
  }
}

/** Shows what is stored, or why it can't be shown. Solves that waited then go into the document. */
export async function loadStoredData({ root, changes, solving }: AppServices): Promise<void> {
  try {
    const data = await changes.store.load();
    const scrambleSource = await firstScrambleSource(data.settings);
    root.setState({ loadError: undefined, scrambleSource });
    changes.applyTimerData(data);
    void solving.recover();
  } catch (error) {
    root.setState({ loadError: error instanceof Error ? error : new Error('load failed') });
  }
}

/** Resolves when there is something to draw. */
export function startApp(services: AppServices, soonOpened: readonly (() => Promise<unknown>)[]): Promise<void> {
  const { root, host } = services;
  // Asking for the subjects' files takes longer than a frame, so the timer is drawn first.
  const drawn = afterFirst(services, ({ timerData, loadError }) => Boolean(timerData ?? loadError));
  void afterFirstScramble(services).then(() => fetchInRests(services, [fetchMenus, ...soonOpened]));
  document.addEventListener('fullscreenchange', () => {
    if (!host.isInstalled()) root.setState({ fullscreen: document.fullscreenElement !== null });
  });
  followSettings(services);
  subscribeViewportHeight((viewportHeight) => root.setState({ viewportHeight }));
  followWideScreen(services);
  closeStrayLayers(root);
  services.subjects.follow(services, drawn);
  if (host.isInstalled())
    void drawn.then(async () => (await import('./core/back-button.ts')).followBackButton(services));
  services.stopGuard.listen();
  listenForKeys(services);
  ignoreSecondTapOnWhatIsGone();
  followNetwork(services);
  warmUpSounds(services);
  return loadStoredData(services);
}
