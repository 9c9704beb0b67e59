/** The optimal queue, asking the server in the name of whoever is signed in. */
import { OptimalQueue } from '../../scramble/optimal/optimal-queue.ts';
import { CloudOptimalScrambleHttpError, streamServerSolve } from '../../scramble/optimal/server-solve.ts';
import { mobileApiUrl } from '../../server/addresses.ts';
import { platformFetcher } from '../../server/request.ts';
import { signOutEverywhere } from '../account/sign-out.ts';
import { signedInSession } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';

export function createOptimalQueue(root: RootStore, fetcher = platformFetcher): OptimalQueue {
  // Read from the store at every call, so a queue that was made before the sign-in finds the token
  // later.
  const currentToken = () => signedInSession(root.getState())?.token;
  return new OptimalQueue(async (scramble, signal) => {
    // Kept for the whole request, to be compared once it fails.
    const token = currentToken();
    if (!token) throw new Error('optimal 3x3 requires authentication');
    const url = mobileApiUrl('/v1/scramble/optimal-solve');
    const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' };
    try {
      return (await streamServerSolve(scramble, { url, headers, fetcher, signal })).scramble;
    } catch (error) {
      const isRefused = error instanceof CloudOptimalScrambleHttpError && error.status === 401;
      // A 401 ends the session if the refused token is still the current one. When somebody signs
      // in anew while a solve is running, the late refusal of the old token must not sign out the
      // new session. The error goes on to the queue in either case.
      if (isRefused && !signal.aborted && currentToken() === token) void signOutEverywhere(root);
      throw error;
    }
  });
}
