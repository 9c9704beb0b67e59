/** The first code that runs: binds the phone to the app core and mounts the root screen. */
import { LoadingScreen } from '@tavrinel/client/shell/loading-screen.tsx';
import { lazy, StrictMode, Suspense } from 'react';
import { createRoot } from 'react-dom/client';
import { phone } from './phone.ts';

const App = lazy(async () => ({ default: (await import('@tavrinel/client/shell/app.tsx')).App }));

const mount = document.getElementById('root');
if (!mount) throw new Error('Missing #root mount point');
createRoot(mount).render(
  <StrictMode>
    <Suspense fallback={<LoadingScreen />}>
      <App host={phone} />
    </Suspense>
  </StrictMode>,
);
