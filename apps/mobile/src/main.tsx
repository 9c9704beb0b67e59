/** The first code that runs: binds the phone to the app core and mounts the root screen. */
import { timerStore } from '@tavrinel/client/shell/stored-solves.ts';
import { StrictMode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { phone } from './phone.ts';

// Read while the root screen is on its way. That reads again, which is quick when nothing has changed: so it shows what
// another window has stored meanwhile, and a first failure does no harm.
timerStore.load().catch(() => {});

const mount = document.getElementById('root');
if (!mount) throw new Error('Missing #root mount point');

// The page's own loading screen stays until there is something to draw, which then waits for nothing else.
void import('@tavrinel/client/shell/app.tsx').then(async ({ openApp }) => {
  const rootScreen = await openApp(phone);
  flushSync(() => createRoot(mount).render(<StrictMode>{rootScreen}</StrictMode>));
});
