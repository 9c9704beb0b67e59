import type { Dismiss } from '../../ui/dialogs/tool-modal-host.tsx';
import type { LayerId } from './layers.ts';

/** What commands and the back button may ask of a panel while it is on the screen. */
export interface ScreenHandles {
  readonly historyPanelRef: {
    /** `dismiss` closes the innermost thing that the panel has open, and tells whether there was one. */
    current: { clearFilters(): void; dismiss(): boolean } | null;
  };
  /** The row of figures that opens the history. It is drawn anew whenever the timer has the screen again. */
  readonly statRailRef: { current: HTMLButtonElement | null };
  /** The embedded page that has the screen. */
  shownPage?: { readonly surfaceDepth: number; goBack(): void } | undefined;
  /** What Back asks before it closes a layer, or leaves a battle. */
  readonly dismissals: Partial<Record<LayerId | 'battle', Dismiss | undefined>>;
}

export const createScreenHandles = (): ScreenHandles => ({
  historyPanelRef: { current: null },
  statRailRef: { current: null },
  dismissals: {},
});
