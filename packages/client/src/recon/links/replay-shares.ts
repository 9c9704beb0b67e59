/** Solves that the server keeps under a short id, for links that stay short. */
import { asRecord, isText } from '../../base/value-checks.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { type Fetcher, requestWithTimeout } from '../../server/request.ts';
import { shareableSolve, validateReplaySolve } from './replay-checks.ts';

export interface ReplayApi {
  readonly apiUrl: (path: string) => string;
  readonly fetcher: Fetcher;
}

const SHARES_PATH = '/v1/timer/replay-shares';

/**
 * Checked on ids going out and coming back. Letters, digits, '_' and '-' need no escaping, so an
 * id that passes can't add a segment or a query to the path.
 */
const isShareId = (id: unknown): id is string => isText(id) && /^[\w-]{8,16}$/.test(id);

/** The share's id; nothing for somebody who is not signed in. */
export async function postReplayShare(
  solve: SolveRecord,
  token: string | undefined,
  { apiUrl, fetcher }: ReplayApi,
): Promise<string | undefined> {
  // Not a failure: the caller then puts the whole solve in the link.
  if (!token) return undefined;
  const response = await requestWithTimeout(fetcher, apiUrl(SHARES_PATH), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    body: JSON.stringify({ solve: shareableSolve(solve) }),
  });
  if (!response.ok) throw new Error(`Replay share failed: HTTP ${response.status}`);
  const { id } = asRecord(await response.json().catch(() => undefined)); // what is no JSON holds no id
  // This must throw: returning undefined would read as not being signed in, and the caller would
  // quietly build the long link.
  if (!isShareId(id)) throw new Error('Invalid replay share response');
  return id;
}

export async function fetchReplayShare(
  id: string,
  { apiUrl, fetcher }: ReplayApi,
  signal?: AbortSignal,
): Promise<SolveRecord | undefined> {
  if (!isShareId(id)) return undefined;
  const response = await requestWithTimeout(fetcher, apiUrl(`${SHARES_PATH}/${id}`), { cache: 'no-store', signal });
  // An error status and a solve that fails the checks look the same to the caller.
  return response.ok ? validateReplaySolve(asRecord(await response.json()).solve) : undefined;
}
