/*
 * Hands the app's services down the React tree and lets components follow them. The hooks all go
 * through useApp, which throws without a provider above. Root state is followed through zustand,
 * the timer's phase through the driver's own subscription.
 */
import { createContext, useContext, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import type { TimerPhase } from '../../base/timer-phase.ts';
import { type AppCopy, appCopy } from '../../ui/app-words.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf } from './root-selectors.ts';
import type { RootState } from './root-store.ts';

export const AppContext = createContext<AppServices | undefined>(undefined);

export function useApp(): AppServices {
  const services = useContext(AppContext);
  if (!services) throw new Error('No app services above this component');
  return services;
}

/** The slice of the shared state that a component draws. */
export const useRoot = <Slice>(select: (state: RootState) => Slice): Slice => useStore(useApp().root, select);

export const useCopy = (): AppCopy => appCopy[useRoot(languageOf)];

export function useTimerPhase(): TimerPhase {
  const { timerDriver } = useApp();
  // The snapshot is the phase alone, so a notification that leaves it unchanged draws nothing.
  return useSyncExternalStore(timerDriver.subscribe, () => timerDriver.machine.phase);
}
