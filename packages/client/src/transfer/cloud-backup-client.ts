/** The account's one backup on the server: sessions and solves as JSON text, without the settings. */
import { asRecord, isFiniteNumber } from '../base/value-checks.ts';
import { type Fetcher, type RequestOptions, requestWithTimeout } from '../server/request.ts';
import type { CloudUpload } from './file-work.ts';
import { readCloudAnswer } from './files-client.ts';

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
  async function ask(path: string, options?: RequestOptions): Promise<Response> {
    const response = await requestWithTimeout(fetcher, apiUrl(path), { ...options, headers: headers() });
    if (!response.ok) throw new Error(`Backup failed: HTTP ${response.status}`);
    return response;
  }

  return {
    async meta(): Promise<CloudBackupMeta> {
      const { exists, solveCount, updatedAt } = asRecord(
        await (await ask(`${PATH}?meta=1`, { cache: 'no-store' })).json(),
      );
      return { exists: exists === true, solveCount: numberOrZero(solveCount), updatedAt: numberOrZero(updatedAt) };
    },

    /** Null when the account has no backup. */
    async download(): Promise<Blob | null> {
      const response = await ask(PATH, { cache: 'no-store', timeoutMs: TRANSFER_TIMEOUT_MS, isBulky: true });
      return readCloudAnswer(await response.blob());
    },

    async upload({ body }: CloudUpload): Promise<void> {
      const response = await ask(PATH, { method: 'POST', body, timeoutMs: TRANSFER_TIMEOUT_MS });
      await response.json(); // a page that says OK in the server's place has stored nothing
    },

    async delete(): Promise<unknown> {
      return (await ask(PATH, { method: 'DELETE' })).json();
    },
  };
}
