/** Pending values whose work is done once, and only when somebody wants the result. */

type Work<T> = (resolve: (value: T | PromiseLike<T>) => void, reject: (reason: unknown) => void) => void;

/** A pending value whose work starts when it is first waited for. */
export class PLazy<T> implements PromiseLike<T> {
  readonly #started: () => Promise<T>;

  constructor(work: Work<T>) {
    this.#started = getCached(() => new Promise(work));
  }

  static from<T>(produce: () => T | PromiseLike<T>): PLazy<T> {
    return new PLazy((resolve) => resolve(produce()));
  }

  static resolve<T>(value: T | PromiseLike<T>): PLazy<T> {
    return new PLazy((resolve) => resolve(value));
  }

  static reject(reason: unknown): PLazy<never> {
    return new PLazy((_, reject) => reject(reason));
  }

  // biome-ignore lint/suspicious/noThenProperty: being awaited is what starts the work
  then<Value = T, Fallback = never>(
    onValue?: ((value: T) => Value | PromiseLike<Value>) | null,
    onFailure?: ((reason: unknown) => Fallback | PromiseLike<Fallback>) | null,
  ): Promise<Value | Fallback> {
    return this.#started().then(onValue, onFailure);
  }
}

export const lazyFromFunction = PLazy.from;

/** The first call starts the work; all calls share its outcome, a failure too. */
export function getCached<T>(start: () => Promise<T>): () => Promise<T> {
  let pending: Promise<T> | undefined;
  return () => {
    pending ??= start();
    return pending;
  };
}
