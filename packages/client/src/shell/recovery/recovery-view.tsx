import { useState } from 'react';
import { Button } from '../../ui/controls/buttons.tsx';
import { useCopy } from '../core/app-context.ts';
import { useLazyScreen } from '../core/use-lazy-screen.ts';

const load = async () => (await import('./recovery-screen.tsx')).RecoveryScreen;

/** What the page itself starts with. */
const LoadingScreen = () => (
  <main className="loading-screen">
    <strong>Tavrinel</strong>
  </main>
);

/** Few people ever need the recovery screen, so its code comes only then; without it, starting anew is what is left. */
export function RecoveryView({ error }: { error: Error }) {
  const copy = useCopy();
  const [isMissing, setMissing] = useState(false);
  const Screen = useLazyScreen(load, () => setMissing(true));
  if (!isMissing) return Screen ? <Screen error={error} /> : <LoadingScreen />;
  return (
    <main className="recovery-screen">
      <h1>{copy.corruptTitle}</h1>
      <Button tone="primary" onClick={() => location.reload()}>
        {copy.retry}
      </Button>
    </main>
  );
}
