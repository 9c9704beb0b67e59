/** The first code that runs: binds the phone to the app core and mounts the root screen. */
import { LoadingScreen } from '@tavrinel/client/shell/loading-screen.tsx';
import { timerStore } from '@tavrinel/client/shell/stored-solves.ts';
import { lazy, StrictMode, Suspense } from 'react';
import { createRoot } from 'react-dom/client';
import { phone } from './phone.ts';

// Read while the root screen starts. That loads again, at no cost, and shows what is wrong.
timerStore.load().catch(() => {});

const code = import('@tavrinel/client/shell/app.tsx');
const App = lazy(async () => ({ default: (await code).App }));

const mount = document.getElementById('root');
if (!mount) throw new Error('Missing #root mount point');
const root = createRoot(mount);
const show = () =>
  root.render(
    <StrictMode>
      <Suspense fallback={<LoadingScreen />}>
        <App host={phone} />
      </Suspense>
    </StrictMode>,
  );
show();
// React holds back what replaces a placeholder for up to 300 ms; an ordinary render comes at once.
void code.then(show);
