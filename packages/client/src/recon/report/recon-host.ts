/*
 * Defines what the report needs from its surroundings and hands it down through a React context,
 * so that the parts below need not pass it along. The optional members may be missing, and users
 * must check for them.
 */
import { type ComponentType, createContext } from 'react';
import { type Localize, localizer } from '../../base/localized-text.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import type { BoolToggleProps } from '../../ui/controls/bool-toggle.tsx';

/** What every piece of a report may ask of the screen that shows it. */
export interface ReconstructHost {
  readonly localize: Localize;
  readonly writeClipboardText: (text: string) => Promise<unknown>;
  readonly replayUrl: (solve: SolveRecord) => Promise<string>;
  readonly recordGyro: boolean;
  readonly onEnableGyro?: (() => void) | undefined;
  readonly BoolToggle?: ComponentType<BoolToggleProps> | undefined;
}

export const ReconHostContext = createContext<ReconstructHost>({
  localize: localizer('en'),
  // Without a provider texts still work, in English, but copying and sharing reject, so a caller
  // meets an ordinary failed promise and not an exception at the call.
  writeClipboardText: () => Promise.reject(new Error('Reconstruction clipboard host is not configured')),
  replayUrl: () => Promise.reject(new Error('Reconstruction share host is not configured')),
  recordGyro: false,
});
