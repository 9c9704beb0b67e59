/**
 * Everything that can be open over the timer, innermost first.
 *
 * What covers the timer, which keys act, whether a device may start a run, what may stay open and what Back closes
 * are all read from this one list.
 */
import { isDrillEvent } from '../../catalogue/practice-events.ts';
import { hasWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { activeEvent, detailSolve, isHistoryBesideTimer, isSolo, timerLive } from './root-selectors.ts';
import type { OverlayId, RootState, RootStore } from './root-store.ts';

type Condition = (state: RootState) => boolean;

export interface Layer {
  /** It takes a place beside the timer or instead of it. Back closes everything else first. */
  readonly isView?: true;
  readonly isOpen: Condition;
  /** The root state once it is closed. */
  readonly closed: Partial<RootState>;
  /** It closes by itself when this no longer holds. */
  readonly needs?: Condition;
  readonly leavesTimerFree?: Condition;
  /** The keys that step through the scrambles still act. */
  readonly hintsOnly?: true;
  /** Not even a timer device may start a run. */
  readonly stopsDevices?: true;
}

const inHistory: Condition = (state) => state.view === 'history';
const onTimer =
  (condition: Condition): Condition =>
  (state) =>
    timerLive(state) && condition(state);

const overlay = <Id extends OverlayId>(id: Id, needs: Condition = timerLive, more?: Partial<Layer>) =>
  ({
    [id]: {
      isOpen: (state: RootState) => state.openOverlay === id,
      closed: { openOverlay: undefined },
      needs,
      ...more,
    },
  }) as Record<Id, Layer>;

const table = {
  'device-chooser': {
    isOpen: (state) => state.deviceChooserRequest !== undefined,
    closed: { deviceChooserRequest: undefined },
  },
  'training-subset': {
    isOpen: (state) => state.trainingSubsetPanel !== undefined,
    closed: { trainingSubsetPanel: undefined },
    needs: (state) => state.view === 'settings',
  },
  replay: {
    isOpen: (state) => Boolean(state.replayLoaderOpen || state.replaySolve),
    closed: { replayLoaderOpen: false, replaySolve: undefined },
    stopsDevices: true,
  },
  statistics: {
    isOpen: (state) => state.statisticsDialogOpen,
    closed: { statisticsDialogOpen: false },
    needs: inHistory,
    stopsDevices: true,
  },
  'stage-solver-panel': {
    isOpen: (state) => state.stageSolverBlocking,
    closed: { stageSolverBlocking: false },
  },
  ...overlay('timer.solve-detail', (state) => inHistory(state) && detailSolve(state) !== undefined, {
    closed: { openOverlay: undefined, solveDetailTarget: undefined },
  }),
  ...overlay('timer.session-switcher', inHistory),
  ...overlay('timer.history-quick-menu', inHistory),
  ...overlay('timer.history-compare', inHistory),
  ...overlay('timer.players'),
  ...overlay('timer.puzzle-picker'),
  ...overlay('timer.scramble-source'),
  ...overlay('timer.difficulty'),
  ...overlay('timer.bulk-tool'),
  ...overlay('timer.bld-tool'),
  ...overlay('timer.solver-tool'),
  ...overlay('timer.device-menu'),
  ...overlay('timer.smart-timer-device'),
  ...overlay('timer.stackmat-device'),
  ...overlay('timer.smart-cube-device'),
  ...overlay('timer.wca-scramble-marks'),
  ...overlay('timer.wca-difficulty'),
  ...overlay(
    'timer.wca-competition',
    onTimer((state) => state.scrambleSource === 'wca' && hasWcaEventId(activeEvent(state))),
  ),
  ...overlay(
    'timer.drill-picker',
    onTimer((state) => isDrillEvent(activeEvent(state))),
  ),
  ...overlay(
    'timer.stage-solver',
    onTimer((state) => activeEvent(state) === '333'),
    { hintsOnly: true },
  ),
  print: { isOpen: (state) => state.printing, closed: { printing: false }, stopsDevices: true },
  more: { isOpen: (state) => state.moreMenuOpen, closed: { moreMenuOpen: false } },
  'manual-entry': { isOpen: (state) => state.manualEntryOpen, closed: { manualEntryOpen: false } },
  settings: {
    isView: true,
    isOpen: (state) => state.view === 'settings',
    closed: { view: 'timer' },
    stopsDevices: true,
  },
  'history-dialog': {
    isView: true,
    isOpen: (state) => state.historyBlocking,
    closed: { historyBlocking: false },
    needs: inHistory,
    stopsDevices: true,
  },
  history: { isView: true, isOpen: inHistory, closed: { view: 'timer' }, leavesTimerFree: isHistoryBesideTimer },
} satisfies Record<string, Layer>;

export type LayerId = keyof typeof table;
export const layers: Readonly<Record<LayerId, Layer>> = table;
const layerIds = Object.keys(layers) as LayerId[];

export const openLayers = (state: RootState): LayerId[] => layerIds.filter((id) => layers[id].isOpen(state));

export function closeLayer(root: RootStore, id: LayerId): void {
  if (layers[id].isOpen(root.getState())) root.setState(layers[id].closed);
}

/** Closing leaves alone an overlay that has opened in its place. */
export function setOverlayOpen(root: RootStore, open: boolean, id: OverlayId): void {
  if (open) root.setState({ openOverlay: id });
  else closeLayer(root, id);
}

export const closeStrayLayers = (root: RootStore): (() => void) =>
  root.subscribe((state) => {
    for (const id of openLayers(state)) if (layers[id].needs?.(root.getState()) === false) closeLayer(root, id);
  });

const isSoloTimerShown: Condition = (state) => state.timerData !== undefined && timerLive(state) && isSolo(state);

/** Which keys act: all, those that step through the scrambles, or none. */
export function shortcutBlockMode(state: RootState): 'none' | 'hints-only' | 'blocking' {
  if (!isSoloTimerShown(state)) return 'blocking';
  const covering = openLayers(state).filter((id) => !layers[id].leavesTimerFree?.(state));
  if (covering.length === 0) return 'none';
  return covering.every((id) => layers[id].hintsOnly) ? 'hints-only' : 'blocking';
}

/** Something other than the single player's timer has the screen, and takes the presses and keys. */
export const isTimerCovered: Condition = (state) => shortcutBlockMode(state) !== 'none';

export const mayDeviceStart: Condition = (state) =>
  isSoloTimerShown(state) && !state.mutationBusy && !openLayers(state).some((id) => layers[id].stopsDevices);
