import '../ui/tokens.css';
import '../ui/page.css';

import { siteOrigin } from '../base/build-addresses.ts';
import { PendingSolves } from '../store/pending-solves.ts';
import { LatePopupFailed } from '../ui/popups/use-late-popup.ts';
import { PrimaryNav } from './account/primary-nav.tsx';
import type { AppHost } from './app-host.ts';
import { type AppServices, createAppServices } from './app-services.ts';
import { AppContext, useApp, useRoot } from './core/app-context.ts';
import { Boundary, Place } from './core/places.tsx';
import { reportFailedPiece } from './core/subject-loader.ts';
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

/** Sets the app going, and gives its root screen once it can show the stored solves, or why they can't be read. */
export async function openApp(host: AppHost) {
  const services = createAppServices(host, timerStore, new PendingSolves(), subjects);
  timerDatabase.whenResting = () => whenTimerRests(services);
  await startApp(services, soonOpened);
  return <App services={services} />;
}

/** The root screen. It only composes: state lives in the root store, work is done by the services. */
function App({ services }: { services: AppServices }) {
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
  if (!loaded) return loadError && <RecoveryView error={loadError} />;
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
