/** What commands and the back button may ask of a panel while it is on the screen. */
export interface ScreenHandles {
  readonly historyPanel: {
    /** `dismiss` closes the innermost thing that the panel has open, and tells whether there was one. */
    current: { clearFilters(): void; dismiss(): boolean } | null;
  };
}

export const createScreenHandles = (): ScreenHandles => ({ historyPanel: { current: null } });
