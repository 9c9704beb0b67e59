/** What one press of the phone's back button does: the innermost thing that is open goes first. */
import type { TimerPhase } from '../../base/timer-phase.ts';
import type { AppView } from './root-store.ts';

export type BackAction =
  | ('close-overlay' | 'close-more' | 'close-manual-entry' | 'close-subview' | 'exit-fullscreen')
  | ('cancel-arm' | 'block-busy' | 'embedded-back' | 'exit-app');

export interface BackSituation {
  overlayOpen: boolean;
  view: AppView;
  moreOpen: boolean;
  manualEntryOpen: boolean;
  fullscreen: boolean;
  phase: TimerPhase;
  mutationBusy: boolean;
  /** How many pages deep an embedded page has gone. */
  webDepth: number;
}

export function resolveBackAction(now: BackSituation): BackAction {
  if (now.overlayOpen) return 'close-overlay';
  if (now.moreOpen) return 'close-more';
  if (now.manualEntryOpen) return 'close-manual-entry';
  if (now.view === 'settings') return 'close-subview';
  if (now.fullscreen) return 'exit-fullscreen';
  if (now.phase === 'holding' || now.phase === 'ready' || now.phase === 'inspecting') return 'cancel-arm';
  if (now.phase === 'running' || now.mutationBusy) return 'block-busy';
  if (now.view === 'timer') return 'exit-app';
  return now.webDepth > 0 ? 'embedded-back' : 'close-subview';
}
