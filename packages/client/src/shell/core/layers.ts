/**
 * Everything that can be open over the timer, innermost first.
 *
 * What covers the timer, which keys act, whether a device may start a run, what may stay open and what Back closes
 * are all read from this one list.
 */
import { type OverlayId, overlayIds } from '../../catalogue/overlay-ids.ts';
import { isDrillEvent } from '../../catalogue/practice-events.ts';
import { hasWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { activeEvent, detailSolve, historyBesideTimer, isPageShown, isSolo, timerLive } from './root-selectors.ts';
import type { RootState, RootStore } from './root-store.ts';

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

/** What differs from an overlay of the timer, which closes when that leaves the screen. */
const otherwise: Partial<Record<OverlayId, Partial<Layer>>> = {
  'timer.solve-detail': {
    closed: { openOverlay: undefined, solveDetailTarget: undefined },
    needs: (state) => inHistory(state) && detailSolve(state) !== undefined,
  },
  'timer.session-switcher': { needs: inHistory },
  'timer.history-quick-menu': { needs: inHistory },
  'timer.history-compare': { needs: inHistory },
  'timer.wca-competition': {
    needs: onTimer((state) => state.scrambleSource === 'wca' && hasWcaEventId(activeEvent(state))),
  },
  'timer.drill-picker': { needs: onTimer((state) => isDrillEvent(activeEvent(state))) },
  'timer.stage-solver': { needs: onTimer((state) => activeEvent(state) === '333'), hintsOnly: true },
};

const overlays = Object.fromEntries(
  Object.values(overlayIds).map((id): [OverlayId, Layer] => [
    id,
    {
      isOpen: (state) => state.openOverlay === id,
      closed: { openOverlay: undefined },
      needs: timerLive,
      ...otherwise[id],
    },
  ]),
) as Record<OverlayId, Layer>;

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
  ...overlays,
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
  history: { isView: true, isOpen: inHistory, closed: { view: 'timer' }, leavesTimerFree: historyBesideTimer },
  page: { isView: true, isOpen: isPageShown, closed: { view: 'timer' } },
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

export function closeStrayLayers(root: RootStore): void {
  root.subscribe((state) => {
    for (const id of openLayers(state)) if (layers[id].needs?.(root.getState()) === false) closeLayer(root, id);
  });
}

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
