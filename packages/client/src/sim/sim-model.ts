import { Group } from 'three';

/** What the world needs of a puzzle's queue of moves. Texts are in the puzzle's own notation. */
export interface ModelTwister {
  /** Shows at once what the text makes of the solved puzzle. */
  setup(text: string): void;
  /** Animates the moves, one after another. */
  push(text: string): void;
  /** Lands every move that runs or waits. */
  finish(): void;
  /** The first word that `setup` would pass over without a complaint. */
  skippedWord?(text: string): string | undefined;
}

/** Any puzzle that a world can show. */
export abstract class SimModel extends Group {
  /** Of an NxN cube; 0 for every other puzzle. */
  abstract readonly order: number;
  abstract readonly twister: ModelTwister;
  abstract readonly history: { readonly length: number };
  abstract readonly complete: boolean;
  /** Called whenever a change has come to rest. */
  readonly callbacks: (() => void)[] = [];
  /** Set by the world: nobody polls the flag, so that a puzzle at rest costs no frames. */
  onDirty: (() => void) | undefined;
  #dirty = true;

  /** Whether it has changed since it was last drawn. */
  get dirty(): boolean {
    return this.#dirty;
  }

  set dirty(isDirty: boolean) {
    this.#dirty = isDirty;
    if (isDirty) this.onDirty?.();
  }

  /** Sets up a scramble of the puzzle's event. A picture without one of its moves would be wrong, so that is an error. */
  showScramble(scramble: string): void {
    const skipped = this.twister.skippedWord?.(scramble);
    if (skipped) throw new Error(`move not shown in 3D: ${skipped}`);
    this.twister.setup(scramble);
  }

  finishAnimations(): void {
    this.twister.finish();
  }

  abstract override dispose(): void;
}
