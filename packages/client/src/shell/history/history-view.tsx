import { useApp, useRoot } from '../core/app-context.ts';
import { useLazyScreen } from '../core/use-lazy-screen.ts';

const load = async () => (await import('./history-screen.tsx')).HistoryScreen;

/** The history in place of the timer or beside it; its code loads when it is first opened. */
export function HistoryView() {
  const { root } = useApp();
  const isOpen = useRoot((state) => state.view === 'history');
  const Screen = useLazyScreen(load, isOpen, () => root.setState({ view: 'timer' }));
  return isOpen && Screen && <Screen />;
}
