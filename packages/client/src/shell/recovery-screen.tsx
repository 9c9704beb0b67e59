import { CorruptTimerStoreError } from '../timer/timer-store.ts';
import { Button } from '../ui/buttons.tsx';
import { useApp, useCopy } from './app-context.ts';
import { loadStoredData } from './start-app.ts';

/** Shown when the stored data can't be used. Nothing is replaced until a person has chosen what by. */
export function RecoveryScreen({ error }: { error: Error }) {
  const services = useApp();
  const copy = useCopy();
  return (
    <main className="recovery-screen">
      <h1>{copy.corruptTitle}</h1>
      <p>{error instanceof CorruptTimerStoreError ? copy.corruptDetail : copy.actionFailed}</p>
      <Button tone="primary" onClick={() => void loadStoredData(services, () => false)}>
        {copy.retry}
      </Button>
    </main>
  );
}
