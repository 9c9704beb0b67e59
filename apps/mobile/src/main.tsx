/** The first code that runs: binds the phone to the app core and mounts the root screen. */
import { timerStore } from '@tavrinel/client/shell/stored-solves.ts';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { phone } from './phone.ts';

// Read while the root screen starts. That loads again, at no cost, and shows what is wrong.
timerStore.load().catch(() => {});

const mount = document.getElementById('root');
if (!mount) throw new Error('Missing #root mount point');

// Until then the page's own loading screen stays: drawing it again would only keep the root screen waiting.
void import('@tavrinel/client/shell/app.tsx').then(({ App }) =>
  createRoot(mount).render(
    <StrictMode>
      <App host={phone} />
    </StrictMode>,
  ),
);
