/**
 * The state that several screens share, in one place.
 *
 * Components subscribe to the slice they draw. Whatever runs later than it was made (listeners, device
 * callbacks, answers of the store) reads the state when it runs, never a value it caught.
 */
import { createStore } from 'zustand/vanilla';
import { type AuthState, notYetKnown } from '../../account/auth-state.ts';
import type { BlePickerState } from '../../account/pages/bluetooth/pick-device.ts';
import type { Language } from '../../base/localized-text.ts';
import type { OverlayId } from '../../catalogue/overlay-ids.ts';
import type { GuidanceState } from '../../devices/cubes/guidance/scramble-guidance.ts';
import type { Penalty, ScrambleSourceKind, SolveRecord, TimerData } from '../../records/timer-records.ts';
import { emptyScrambleHistory, type ScrambleHistory } from '../../scramble/scramble-slots.ts';
import type { PendingSolve } from '../../store/pending-solves.ts';
import type { StageSplitState } from '../../timer/manual-stage-marker.ts';
import type { PlayerMode } from '../../timer/surface/players-select.tsx';
import type { DrillRequest } from '../../trainers/drill-scramble.ts';

export type AppView = 'timer' | 'history' | 'settings' | 'tools' | 'account';
export type NetworkState = 'checking' | 'online' | 'offline';

/** A finished attempt that the shown document does not hold yet. It is safe on its own. */
export interface PendingSave extends PendingSolve {
  /**
   * "saved": the next document to be shown has it; "failed": it waits for somebody to try again;
   * "homeless": its session was deleted, and it waits to be given another.
   */
  readonly state: 'saving' | 'saved' | 'failed' | 'homeless';
}

export interface SolveDetailTarget {
  readonly solveId: string;
  /** The session and event whose list it was opened from. */
  readonly context: string;
  readonly autoFocusComment: boolean;
}

export interface UndoToast {
  readonly solveId: string;
  readonly message: string;
  readonly undo: () => void;
}

export type LeavingWay = 'deleted' | 'moved';

export interface RootState {
  timerData?: TimerData | undefined;
  loadError?: Error | undefined;
  /** Until the settings have been read. */
  systemLanguage: Language;
  view: AppView;
  playerMode: PlayerMode;
  /** A player of a battle is in the middle of an attempt. */
  battleActive: boolean;
  /** Results of rooms were found waiting, or may be from now on. */
  outboxInUse?: true;
  account: AuthState;
  /** The person has signed out, and the embedded account page has not been told yet. */
  webSignOutDue?: boolean;
  /** Tools or Me has been shown, and their frames stay from then on. */
  surfacesOpened?: boolean;
  /** Where Tools was last sent; a new object each time, since the page may have moved on from the same path. */
  toolsRequest?: { readonly path: string };
  /** The Tools page wants a Bluetooth device chosen. */
  deviceChooserRequest?: BlePickerState | undefined;
  /** The height of the bar at the foot of the screen, which popups and toasts keep clear of. */
  bottomInset: number;
  fullscreen: boolean;
  viewportHeight: number;
  /** Room enough for the history beside the timer. */
  wideScreen: boolean;
  historyTab: 'history' | 'stats' | 'chart';
  statisticsDialogOpen: boolean;
  /** The history shows a dialog of its own, which takes the keys. */
  historyBlocking: boolean;
  solveDetailTarget?: SolveDetailTarget | undefined;
  networkState: NetworkState;
  openOverlay?: OverlayId | undefined;
  /** The stage solver shows a panel or a dialog of its own, which takes the keys. */
  stageSolverBlocking: boolean;
  /** Counted up after a smart cube's solve, to open the solver's rail. */
  stageSolverAutoOpen: number;
  /** While it holds, the solver folds away when the timer is ready. */
  smartCubeConnected: boolean;
  /** How far that cube has followed the single player's scramble, and the text that it follows. */
  cubeGuidance?: (GuidanceState & { readonly scramble: string }) | undefined;
  /** The solve just made, whose report stands beside the timer. */
  recapSolveId?: string | undefined;
  replayLoaderOpen?: boolean;
  /** A solve that came by a link: shown, and never stored. */
  replaySolve?: SolveRecord | undefined;
  moreMenuOpen: boolean;
  manualEntryOpen: boolean;
  printing: boolean;
  /** A long change of the store is running. */
  mutationBusy: boolean;
  toastText: string;
  undoToast?: UndoToast | undefined;
  pendingSolves: readonly PendingSave[];
  savingRetry: boolean;
  /** Solves with changes under way, as they will be after these. */
  expectedSolves: ReadonlyMap<string, SolveRecord>;
  /** By their ids, the solves being deleted or moved to another session, until the shown document has that. */
  leavingSolves: ReadonlyMap<string, LeavingWay>;
  scrambleSource: ScrambleSourceKind;
  scrambleHistory: ScrambleHistory;
  /** The case that every scramble sets up; only while the event offers drills. */
  drillSelection?: DrillRequest | undefined;
  /** The set whose subset is being chosen, over the settings. */
  trainingSubsetPanel?: DrillRequest['type'] | undefined;
  /** Since a new round was begun by hand: the shown list as it stood, whose solves are no part of it. */
  solvesBeforeRound?: readonly SolveRecord[] | undefined;
  /** The splits marked in the attempt under way. */
  stageMarkState: StageSplitState;
  /** What the readout shows at rest: a solve, unless it is leaving, or the time of a run that left none. */
  lastResult?:
    | SolveRecord
    | { readonly id?: undefined; readonly timeMs: number; readonly penalty: Penalty }
    | undefined;
}

export const createRootStore = (systemLanguage: Language, viewportHeight: number) =>
  createStore<RootState>(() => ({
    systemLanguage,
    viewportHeight,
    wideScreen: false,
    view: 'timer',
    playerMode: 1,
    battleActive: false,
    account: notYetKnown,
    bottomInset: 0,
    historyTab: 'history',
    statisticsDialogOpen: false,
    historyBlocking: false,
    stageMarkState: { stages: {} },
    expectedSolves: new Map(),
    leavingSolves: new Map(),
    fullscreen: false,
    networkState: 'checking',
    stageSolverBlocking: false,
    stageSolverAutoOpen: 0,
    smartCubeConnected: false,
    moreMenuOpen: false,
    manualEntryOpen: false,
    printing: false,
    mutationBusy: false,
    toastText: '',
    pendingSolves: [],
    savingRetry: false,
    scrambleSource: 'random',
    scrambleHistory: emptyScrambleHistory,
  }));

export type RootStore = ReturnType<typeof createRootStore>;
