import '../ui/tokens.css';
import '../ui/page.css';

import { useEffect, useState } from 'react';
import { siteOrigin } from '../base/build-addresses.ts';
import { PendingSolves } from '../store/pending-solves.ts';
import { LatePopupFailed } from '../ui/popups/use-late-popup.ts';
import { PrimaryNav } from './account/primary-nav.tsx';
import type { AppHost } from './app-host.ts';
import { createAppServices } from './app-services.ts';
import { AppContext, useApp, useRoot } from './core/app-context.ts';
import { Boundary, Place } from './core/places.tsx';
import { reportFailedPiece } from './core/subject-loader.ts';
import { LoadingScreen } from './loading-screen.tsx';
import { RecoveryView } from './recovery/recovery-view.tsx';
import { ShellElement } from './shell-element.tsx';
import { startApp } from './start-app.ts';
import { timerDatabase, timerStore } from './stored-solves.ts';
import { soonOpened, subjects } from './subjects.ts';
import { whenTimerRests } from './timer/timer-rest.ts';
import { Toasts } from './toasts.tsx';
import { Workspace } from './workspace.tsx';
// Last, since it fits the pieces above to the window.
import './app.css';

const pendingSolves = new PendingSolves();

/** The root screen. It only composes: state lives in the root store, work is done by the services. */
export function App({ host }: { host: AppHost }) {
  const [services] = useState(() => createAppServices(host, timerStore, pendingSolves, subjects));
  useEffect(() => {
    timerDatabase.whenResting = () => whenTimerRests(services);
    return startApp(services, soonOpened);
  }, [services]);
  return (
    <AppContext value={services}>
      <LatePopupFailed value={(error) => reportFailedPiece(services, error, undefined)}>
        <Screens />
      </LatePopupFailed>
    </AppContext>
  );
}

function Screens() {
  const { host } = useApp();
  const loaded = useRoot((state) => state.timerData !== undefined);
  const loadError = useRoot((state) => state.loadError);
  if (!loaded) return loadError ? <RecoveryView error={loadError} /> : <LoadingScreen />;
  return (
    <ShellElement host={host}>
      <Workspace />
      {siteOrigin && <PrimaryNav />}
      <Place name="dialogs" />
      <Boundary>
        <Toasts />
      </Boundary>
      <Place name="toasts" />
    </ShellElement>
  );
}
