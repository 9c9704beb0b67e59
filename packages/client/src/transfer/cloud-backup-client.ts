/** The account's one backup on the server: sessions and solves as JSON text, without the settings. */
import { asRecord, isFiniteNumber, isText } from '../base/value-checks.ts';
import { type Fetcher, type RequestOptions, requestWithTimeout } from '../server/request.ts';

const PATH = '/v1/timer/backup';

/** Years of solves are tens of megabytes, and a phone's way up is narrow. */
const TRANSFER_TIMEOUT_MS = 300_000;

export interface CloudBackupMeta {
  readonly exists: boolean;
  readonly solveCount: number;
  /** In seconds; 0 when the server does not say. */
  readonly updatedAt: number;
}

export interface CloudServer {
  readonly fetcher: Fetcher;
  apiUrl(path: string): string;
  headers(): Record<string, string>;
}

const numberOrZero = (value: unknown): number => (isFiniteNumber(value) ? value : 0);

export function createCloudBackupClient({ fetcher, apiUrl, headers }: CloudServer) {
  async function ask(path: string, options?: RequestOptions): Promise<Record<string, unknown>> {
    const response = await requestWithTimeout(fetcher, apiUrl(path), { ...options, headers: headers() });
    if (!response.ok) throw new Error(`Backup failed: HTTP ${response.status}`);
    return asRecord(await response.json());
  }

  return {
    async meta(): Promise<CloudBackupMeta> {
      const { exists, solveCount, updatedAt } = await ask(`${PATH}?meta=1`, { cache: 'no-store' });
      return { exists: exists === true, solveCount: numberOrZero(solveCount), updatedAt: numberOrZero(updatedAt) };
    },

    /** Nothing when the account has no backup. */
    async download(): Promise<string | undefined> {
      const { exists, blob } = await ask(PATH, { cache: 'no-store', timeoutMs: TRANSFER_TIMEOUT_MS });
      if (exists === false) return undefined;
      if (!isText(blob)) throw new Error('Invalid backup');
      return blob;
    },

    async upload(blob: string, solveCount: number): Promise<void> {
      await ask(PATH, { method: 'POST', body: JSON.stringify({ blob, solveCount }), timeoutMs: TRANSFER_TIMEOUT_MS });
    },
  };
}
