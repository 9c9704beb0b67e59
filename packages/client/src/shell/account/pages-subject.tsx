/** The Tools and Me views. A page that was opened once stays, hidden, so that it is found as it was left. */
import type { ReactNode } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { EmbeddedPage } from '../../account/pages/embedded-page.ts';
import { EMBEDDED_SURFACES, SURFACE_IDS, type Surface } from '../../account/pages/surface-messages.ts';
import { siteOrigin } from '../../base/build-addresses.ts';
import { openFullSite } from '../../settings/panels/about-settings.tsx';
import { Button } from '../../ui/controls/buttons.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import type { Subject } from '../core/subject-loader.ts';
import { devicesOf } from '../devices/root-devices.ts';
import { DeviceChooser } from './device-chooser.tsx';
import { EmbeddedPages } from './embedded-pages.ts';
import './pages-subject.css';

/**
 * Frames pages of the web site inside the shell, one for each embedded surface. Starting the
 * subject builds one EmbeddedPages and puts it into a small store of this module, from which the
 * views take it, as they get nothing from `start` directly. A frame then follows its page's own
 * `shown` store for address, status and reload key, while the root store's `view` decides which
 * section can be seen. Without a site address no pages are made and the sections stay empty.
 */
const surfaces = {
  tools: { label: 'tools', allow: 'clipboard-write; fullscreen; camera; microphone' },
  account: { label: 'my', allow: 'clipboard-write; fullscreen' },
} as const;

/**
 * Empty until `start` has run; PageViews subscribes to it, so views drawn before that get their
 * frames as soon as the pages are set.
 */
const hosted = createStore<{ pages?: EmbeddedPages }>(() => ({}));

/**
 * Renders the sections together and merely switches `hidden`. Taking a section out of the tree
 * would destroy its iframe, and with it whatever the person had open there.
 */
function PageViews() {
  const { pages } = useStore(hosted);
  const view = useRoot((state) => state.view);
  const copy = useScreenCopy();
  return EMBEDDED_SURFACES.map((surface) => (
    <section key={surface} className="web-surface" aria-label={copy[surfaces[surface].label]} hidden={view !== surface}>
      {pages && <PageFrame surface={surface} page={pages[surface]} />}
    </section>
  ));
}

function Cover({ text, isError = false, children }: { text: string; isError?: boolean; children?: ReactNode }) {
  return (
    <div className="web-surface-state" role={isError ? 'alert' : 'status'}>
      <p>{text}</p>
      {children}
    </div>
  );
}

function PageFrame({ surface, page }: { surface: Surface; page: EmbeddedPage }) {
  const { commands } = useApp();
  const copy = useScreenCopy();
  const language = useRoot(languageOf);
  const network = useRoot((state) => state.networkState);
  // A new `surfaceReloadKey` is a new React key for the iframe, so the element is replaced and
  // loads again even if the address is the same.
  const { opened, surfaceStatus, surfaceUrl, surfaceReloadKey } = useStore(page.shown);
  if (!opened) return null;
  // Covers a ready page too once the network is not online. Offline with status 'ready', for
  // example, shows the offline text without buttons, while the iframe stays mounted beneath, out
  // of reach of Tab and screen readers.
  const isCovered = network !== 'online' || surfaceStatus !== 'ready';
  const isError = surfaceStatus === 'error';
  const onlineText = isError ? copy.actionFailed : copy.checking;
  return (
    <>
      {isCovered && (
        <Cover text={network === 'offline' ? copy.offline : onlineText} isError={isError}>
          {isError && network === 'online' && (
            <div className="web-surface-actions">
              <Button tone="primary" onClick={() => page.reloadSurface()}>
                {copy.retry}
              </Button>
              <Button onClick={() => void commands.openExternalLink(surfaceUrl)}>
                {openFullSite(new URL(surfaceUrl).host)[language]}
              </Button>
            </div>
          )}
        </Cover>
      )}
      <iframe
        key={surfaceReloadKey}
        ref={page.attach}
        name={SURFACE_IDS[surface]}
        title={copy[surfaces[surface].label]}
        allow={surfaces[surface].allow}
        referrerPolicy="strict-origin-when-cross-origin"
        src={surfaceUrl}
        aria-hidden={isCovered || undefined}
        tabIndex={isCovered ? -1 : undefined}
      />
    </>
  );
}

export const subject: Subject = {
  places: { views: PageViews, dialogs: DeviceChooser },
  start(services) {
    // Comes before the check for a site, so the flag is set in builds without one as well.
    services.root.setState({ surfacesOpened: true });
    if (!siteOrigin) return () => {};
    const pages = new EmbeddedPages(services, siteOrigin, devicesOf(services).switch);
    hosted.setState({ pages });
    return pages.start();
  },
};
