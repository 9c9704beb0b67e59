/**
 * One site page in its frame: whether it has loaded, whether it has answered, and where it is.
 *
 * A frame tells nothing of what it shows, nor when its scripts are up. So the app greets the page over and over until
 * that says where it is. One that never does stays usable, but gets no session and no Back. It may just as well be the
 * web view's error page, which loads like any other: so it is loaded anew when the person comes back to it.
 */
import { createStore } from 'zustand/vanilla';
import { urlOrNothing } from './site-addresses.ts';
import { type Surface, surfaceBackMessage, surfaceInitMessage } from './surface-messages.ts';

const SURFACE_HELLO_INTERVAL_MS = 400;
const SURFACE_HELLO_MAX = 25;

export interface ShownPage {
  readonly opened: boolean;
  readonly surfaceStatus: 'loading' | 'ready' | 'error';
  readonly surfaceUrl: string;
  /** A change makes the frame anew. */
  readonly surfaceReloadKey: number;
}

export interface PageSetting {
  readonly surface: Surface;
  readonly site: string;
  readonly bluetooth: boolean;
  network(): 'checking' | 'online' | 'offline';
}

/** "retried": by the person; "loaded": a new document is there; "lost": whatever was asked of it won't be answered. */
export type PageEvent = 'answered' | 'loaded' | 'lost' | 'retried';

export class EmbeddedPage {
  readonly shown = createStore<ShownPage>(() => ({
    opened: false,
    surfaceStatus: 'loading',
    surfaceUrl: '',
    surfaceReloadKey: 0,
  }));
  readonly listeners = new Set<(event: PageEvent) => void>();
  private frame: HTMLIFrameElement | undefined;
  private surfaceLoaded = false;
  private hasAnswered = false;
  private hasEverAnswered = false;
  private isGreetedInVain = false;
  private reportedDepth = 0;
  private surfaceLastUrl = '';
  private hello: ReturnType<typeof setInterval> | undefined;

  constructor(private readonly setting: PageSetting) {}

  get window(): Window | undefined {
    return this.frame?.contentWindow ?? undefined;
  }

  get surfaceReady(): boolean {
    return this.hasAnswered;
  }

  get surfaceDepth(): number {
    return this.hasAnswered ? this.reportedDepth : 0;
  }

  /** For the frame's `ref`. */
  readonly attach = (frame: HTMLIFrameElement): (() => void) => {
    this.frame = frame;
    frame.onload = () => this.frameLoaded();
    frame.onerror = () => this.frameFailed();
    this.startSurfaceHello();
    return () => {
      frame.onload = frame.onerror = null;
      this.frame = undefined;
      this.forgetAnswer();
    };
  };

  /** Reaches nobody while the frame shows another origin. */
  post(message: object): void {
    this.window?.postMessage(message, this.setting.site);
  }

  open(): void {
    if (!this.shown.getState().opened) this.shown.setState({ opened: true });
    else if (this.isGreetedInVain && !this.hasEverAnswered) this.reloadSurface();
  }

  goTo(surfaceUrl: string): void {
    this.surfaceLastUrl = surfaceUrl;
    this.surfaceLoaded = this.hasEverAnswered = this.isGreetedInVain = false;
    this.forgetAnswer();
    this.shown.setState(({ surfaceReloadKey }) => ({
      surfaceStatus: 'loading',
      surfaceUrl,
      surfaceReloadKey: surfaceReloadKey + 1,
    }));
  }

  goBack(): void {
    this.post(surfaceBackMessage(this.setting.surface));
  }

  /** At the place where the page last was. */
  reloadSurface(): void {
    this.tell('retried');
    this.goTo(this.surfaceLastUrl);
  }

  markFailed(): void {
    this.shown.setState({ surfaceStatus: 'error' });
  }

  navigated(href: string, depth: number): void {
    if (urlOrNothing(href)?.origin !== this.setting.site) return;
    clearInterval(this.hello);
    this.surfaceLastUrl = href;
    this.reportedDepth = depth;
    this.hasAnswered = this.hasEverAnswered = true;
    this.markSurfaceLoaded();
    this.tell('answered');
  }

  /** A page that had loaded is kept through a spell offline, with all that was typed into it. */
  networkChanged(): void {
    if (!this.shown.getState().opened) return;
    if (this.setting.network() !== 'online') {
      this.forgetAnswer();
      this.shown.setState({ surfaceStatus: 'loading' });
    } else if (this.surfaceLoaded) {
      this.markSurfaceLoaded();
      this.startSurfaceHello();
    } else this.goTo(this.surfaceLastUrl);
  }

  private frameLoaded(): void {
    this.forgetAnswer();
    this.tell('loaded');
    // Offline, what has loaded is the web view's own error page.
    this.surfaceLoaded = false;
    if (this.setting.network() === 'offline') return;
    this.markSurfaceLoaded();
    this.startSurfaceHello();
  }

  private frameFailed(): void {
    if (this.setting.network() !== 'online') return;
    this.surfaceLoaded = false;
    this.forgetAnswer();
    this.markFailed();
  }

  private markSurfaceLoaded(): void {
    this.surfaceLoaded = true;
    this.shown.setState({ surfaceStatus: 'ready' });
  }

  private forgetAnswer(): void {
    clearInterval(this.hello);
    this.hasAnswered = false;
    this.tell('lost');
  }

  private startSurfaceHello(): void {
    clearInterval(this.hello);
    if (this.setting.network() !== 'online') return;
    let left = SURFACE_HELLO_MAX;
    const greet = () => {
      this.post(surfaceInitMessage(this.setting.surface, this.setting));
      if (--left > 0) return;
      clearInterval(this.hello);
      this.isGreetedInVain = true;
    };
    this.hello = setInterval(greet, SURFACE_HELLO_INTERVAL_MS);
    greet();
  }

  private tell(event: PageEvent): void {
    for (const listener of this.listeners) listener(event);
  }
}
