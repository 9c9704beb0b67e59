/**
 * Who may write while several tabs want to.
 *
 * A tab that has just written knows the document and is quick to write again; one that first has to read years of
 * solves would lose every race to it. So all writes share a lock, and a tab that keeps losing takes it for itself.
 */
const LOCK = 'timer-writes';
/** The system may have suspended the tab that holds the lock. The writes themselves are safe without it. */
const MAX_WAIT_MS = 10_000;

/** Runs the operation under the lock, or without it where there are no locks or it does not come. */
async function underLock<Result>(mode: LockMode, operation: () => Promise<Result>): Promise<Result> {
  let outcome: Promise<Result> | undefined;
  const start = () => {
    outcome ??= operation();
    return outcome;
  };
  const signal = AbortSignal.timeout(MAX_WAIT_MS);
  await globalThis.navigator?.locks?.request(LOCK, { mode, signal }, start).catch(() => undefined);
  return start();
}

export class WriteTurns {
  private hasTurn = false;

  write<Result>(write: () => Promise<Result>): Promise<Result> {
    return this.hasTurn ? write() : underLock('shared', write);
  }

  /** Runs an operation, its reading and its writing, while no other tab writes. */
  take<Result>(operation: () => Promise<Result>): Promise<Result> {
    return underLock('exclusive', async () => {
      this.hasTurn = true;
      try {
        return await operation();
      } finally {
        this.hasTurn = false;
      }
    });
  }
}
