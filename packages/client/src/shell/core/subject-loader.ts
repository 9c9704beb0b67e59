/** Keeps the subjects that the root state wants on the screen, and fetches the code of each when it is first wanted. */
import type { ComponentType } from 'react';
import { createStore } from 'zustand/vanilla';
import type { PlayerMode } from '../../timer/surface/players-select.tsx';
import type { AppServices } from '../app-services.ts';
import { closeLayer, type LayerId, layers } from './layers.ts';
import { timerLive } from './root-selectors.ts';
import type { RootState } from './root-store.ts';

/** Where on the screen a subject may draw. */
export type PlaceName =
  | ('topBarStart' | 'topBar' | 'sourcePanel' | 'strip' | 'corner' | 'besideDigits' | 'underDigits' | 'afterTiming')
  | ('hints' | 'solver' | 'devices' | 'recap' | 'views' | 'dialogs' | 'toasts');

/** What a subject's module exports as `subject`. */
export interface Subject {
  readonly places?: { readonly [Place in PlaceName]?: ComponentType };
  /** Called whenever the subject becomes wanted; what it returns, when it no longer is. */
  readonly start?: (services: AppServices) => () => void;
}

/** Wanted while its layer is open or a condition holds, or in the timer's place. If it fails, its layer closes. */
export type SubjectLine = { readonly load: () => Promise<{ subject: Subject }> } & (
  | { readonly layer: LayerId; readonly when?: (state: RootState) => boolean }
  | { readonly when: (state: RootState) => boolean; readonly layer?: never }
  | { readonly playerModes: readonly PlayerMode[]; readonly when?: never; readonly layer?: never }
);

export interface PresentSubject {
  /** The number of its line. */
  readonly key: number;
  readonly subject: Subject;
  /** Closes if a piece can't be drawn. Absent where the pieces outlast it: there they give way to a notice. */
  readonly layer: LayerId | undefined;
}

function isWanted(line: SubjectLine, state: RootState): boolean {
  if (state.timerData === undefined) return false;
  if ('playerModes' in line) return timerLive(state) && line.playerModes.includes(state.playerMode);
  return Boolean((line.layer && layers[line.layer].isOpen(state)) || line.when?.(state));
}

/** Says that a piece failed. A layer closes, so that it does not cover the timer, and is tried anew when reopened. */
export function reportFailedPiece({ root, changes }: AppServices, error: unknown, layer: LayerId | undefined): void {
  console.warn('[shell] piece failed:', error);
  changes.showToast(changes.copy.actionFailed);
  if (layer) closeLayer(root, layer);
}

export class SubjectLoader {
  readonly present = createStore<readonly PresentSubject[]>(() => []);
  /** Each asks anew for a subject whose code did not come. */
  private retries: (() => void)[] = [];

  constructor(private readonly lines: readonly SubjectLine[]) {}

  /** One player, and every battle that has a screen. */
  get playerModes(): PlayerMode[] {
    return [1, ...this.lines.flatMap((line) => ('playerModes' in line ? line.playerModes : []))];
  }

  /** No code is asked for before `mayLoad`. */
  follow(services: AppServices, mayLoad = Promise.resolve()): void {
    const followers = this.lines.map((line, key) => this.followLine(line, key, services, mayLoad));
    const tell = () => {
      for (const setWanted of followers) setWanted((line) => isWanted(line, services.root.getState()));
    };
    services.root.subscribe(tell);
    tell();
  }

  private followLine(line: SubjectLine, key: number, services: AppServices, mayLoad: Promise<void>) {
    let wanted = false;
    let loaded: Subject | undefined;
    let end: (() => void) | undefined;
    const isPresent = () => this.present.getState().some((other) => other.key === key);

    const enter = (subject: Subject) => {
      loaded = subject;
      if (!wanted || isPresent()) return;
      const entered = [...this.present.getState(), { key, subject, layer: line.when ? undefined : line.layer }];
      this.present.setState(entered.sort(byLine), true);
      const endIt = subject.start?.(services);
      // Starting may itself have changed what is wanted.
      if (wanted) end = endIt;
      else endIt?.();
    };
    const leave = () => {
      this.present.setState((all) => all.filter((other) => other.key !== key), true);
      const endIt = end;
      end = undefined;
      endIt?.();
    };
    const arrive = async () => {
      // Not a promise for what is loaded: a screen that is opened again is there in the same frame.
      if (loaded) return enter(loaded);
      enter((await mayLoad.then(line.load)).subject);
      // Subjects share files, so what kept another from coming may be over.
      for (const retry of this.retries.splice(0)) retry();
    };
    const retry = () => {
      if (!wanted) return;
      arrive().catch((error) => {
        this.retries.push(retry);
        // Nobody pressed anything for this, so it gets no toast.
        console.warn('[shell] piece failed again:', error);
      });
    };
    const giveUp = (error: unknown) => {
      this.retries.push(retry);
      reportFailedPiece(services, error, line.layer);
      // Without the battle's screen the single player's stays, and would take no press.
      if (wanted && 'playerModes' in line) services.root.setState({ playerMode: 1 });
    };

    return (ask: (line: SubjectLine) => boolean) => {
      if (ask(line) === wanted) return;
      wanted = !wanted;
      if (wanted) arrive().catch(giveUp);
      else leave();
    };
  }
}

const byLine = (a: PresentSubject, b: PresentSubject) => a.key - b.key;
