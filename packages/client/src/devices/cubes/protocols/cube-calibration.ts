/** The exchange that tells a cube that it is solved, and does not believe it until the cube says so. */

import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { CALIBRATION_RUNNING } from '../smart-cube-driver.ts';
import type { CubeLink, WriteGuard } from './cube-link.ts';

/**
 * Counted from the start of a run, so it covers the wait for the write as well as the wait for the
 * answer.
 */
const CONFIRMATION_MS = 4000;
/**
 * The frame after the 128th is still stored, but it cancels the calibration.
 */
const MOST_HELD = 128;

export interface CubeCalibrationOptions {
  /** The cube answers a reset with its state unasked, perhaps before the write is known to be done. */
  automaticReply: boolean;
  sendReset(guard: WriteGuard): Promise<void>;
  prepareSnapshot(): void;
  requestSnapshot?(): Promise<void>;
}

/**
 * One run. Compared by identity with the current attempt, so that whatever finishes late cannot
 * touch a newer run.
 */
interface Attempt {
  observing: boolean;
  written: boolean;
  confirmed: boolean;
  end(error?: unknown): void;
}

export function createCubeCalibration(options: CubeCalibrationOptions) {
  let current: Attempt | undefined;
  let disposed = false;

  async function exchange(attempt: Attempt): Promise<void> {
    const startObserving = () => {
      options.prepareSnapshot();
      attempt.observing = true;
    };
    // The guard runs when the write's turn comes, so an attempt that ended in the queue sends
    // nothing. With an automatic reply, observing has to begin here, since the answer may arrive
    // before the write resolves.
    await options.sendReset(() => {
      if (attempt === current && options.automaticReply) startObserving();
      return attempt === current;
    });
    if (attempt !== current) return;
    attempt.written = true;
    // The solved state was heard before the write was done; observe left the ending to this line.
    if (attempt.confirmed) attempt.end();
    if (options.automaticReply) return;
    // Without an automatic reply, states that arrive before this point are ignored, because they
    // may be older than the reset.
    startObserving();
    await options.requestSnapshot?.();
  }

  return {
    get waiting(): boolean {
      return current?.observing === true;
    },
    run: () =>
      new Promise<void>((resolve, reject) => {
        // Thrown inside the promise's executor, so the caller gets a rejection and not an
        // exception.
        if (disposed) throw new Error('Cube disconnected');
        if (current) throw new Error(CALIBRATION_RUNNING);
        const end = (error?: unknown) => {
          // The timer, a failed exchange, observe, cancel and dispose can all end an attempt; the
          // first one wins and the others do nothing.
          if (attempt !== current) return;
          clearTimeout(timer);
          current = undefined;
          if (error) reject(error);
          else resolve();
        };
        const timer = setTimeout(() => end(new Error('Device did not confirm the solved state')), CONFIRMATION_MS);
        const attempt = { observing: false, written: false, confirmed: false, end };
        current = attempt;
        exchange(attempt).catch(end);
      }),
    observe(facelets: FaceletString): void {
      if (!current?.observing) return;
      // With an automatic reply an unsolved state is passed over and the wait goes on until the
      // timeout; a state that was asked for settles the matter at once.
      if (facelets === SOLVED_FACELETS) {
        current.confirmed = true;
        if (current.written) current.end();
      } else if (!options.automaticReply) current.end(new Error('Cube state is not solved after calibration'));
    },
    cancel: (error = new Error('Device calibration cancelled')): void => current?.end(error),
    dispose(): void {
      disposed = true;
      current?.end(new Error('Cube disconnected'));
    },
  };
}

interface HoldingOptions {
  sendReset(guard: WriteGuard): Promise<void>;
  tooManyHeld: string;
  /** Takes the counter or the timestamp of the confirming frame as the new beginning. */
  restartAt(mark: number): void;
  replay(frame: Uint8Array): void;
}

/** For cubes that answer unasked: frames that arrive meanwhile are held, and follow the solved state in their order. */
export function createHoldingCalibration(
  link: CubeLink,
  { sendReset, tooManyHeld, restartAt, replay }: HoldingOptions,
) {
  // Defined exactly while a calibration runs; this is what makes hold keep frames.
  let held: Uint8Array[] | undefined;
  let confirmedAt: number | undefined;
  const calibration = createCubeCalibration({
    automaticReply: true,
    sendReset,
    // Forgets the mark of an earlier run, so that only a state heard after this reset can supply
    // one.
    prepareSnapshot: () => (confirmedAt = undefined),
  });
  link.onEnd(calibration.dispose);

  return {
    get running(): boolean {
      return held !== undefined;
    },
    hold(frame: Uint8Array): void {
      if (held && held.push(frame) > MOST_HELD) calibration.cancel(new Error(tooManyHeld));
    },
    hearState(facelets: FaceletString | undefined, mark: number): void {
      if (!calibration.waiting || facelets !== SOLVED_FACELETS) return;
      confirmedAt = mark;
      calibration.observe(facelets);
    },
    async run(): Promise<void> {
      if (held) throw new Error(CALIBRATION_RUNNING);
      // Keeps its own reference, because the frames are still needed after held has been cleared.
      const frames: Uint8Array[] = [];
      held = frames;
      try {
        await calibration.run();
        link.ensureAlive();
        if (confirmedAt === undefined) throw new Error('Missing confirmed cube state');
        restartAt(confirmedAt);
        link.callbacks.onState(SOLVED_FACELETS);
      } finally {
        // Cleared before the replay, so that hold does not store the same frames again. This
        // happens after a failure too, but then without a restart. The link is checked for each
        // frame, since replaying one may end it.
        held = undefined;
        for (const frame of frames) if (link.alive) replay(frame);
      }
    },
  };
}
