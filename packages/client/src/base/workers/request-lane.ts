/**
 * Lets requests through to a worker one at a time, and drops those that nobody wants any more when their turn comes.
 *
 * What a worker has been sent it works through, however long ago the solver moved on; here it can still be taken back.
 */
export type RequestLane = <Value>(send: () => Promise<Value>, signal?: AbortSignal) => Promise<Value>;

export function createRequestLane(): RequestLane {
  let last: Promise<unknown> = Promise.resolve();
  return (send, signal) => {
    const answer = last.then(() => {
      signal?.throwIfAborted();
      return send();
    });
    // Whoever asked hears of a failure; the next request only waits.
    last = answer.catch(() => {});
    return answer;
  };
}
