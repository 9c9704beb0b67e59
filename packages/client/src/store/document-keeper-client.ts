/**
 * The keeper in its worker, as the page calls it.
 *
 * Should the worker fail to load or die, the page keeps the document itself: slower, but no solve waits. What was
 * under way is asked again there, which is safe: a write that had arrived has left its receipt.
 *
 * A worker that the system ends says nothing. So while an answer is awaited it is called every second, and given up
 * when it stays silent. Calls are counted, not seconds: a page that was frozen wakes with its worker.
 */
import type { DocumentChange } from './document-changes.ts';
import {
  DatabaseKeeper,
  type DocumentKeeper,
  type Reading,
  type Recovery,
  type StoredValue,
} from './document-keeper.ts';
import {
  holdsDocument,
  type KeeperOperation,
  type KeeperReply,
  type KeeperRequest,
  ROLL_CALL,
} from './document-keeper-messages.ts';
import { ParcelCollector } from './document-parcels.ts';
import { buffersOf, isBulky, packChange } from './packed-solves.ts';
import type { BackupSummary } from './timer-storage.ts';
import { ForeignWriteError } from './timer-storage.ts';

interface Call {
  request: KeeperRequest;
  parcels: ParcelCollector;
  resolve: (result: unknown) => void;
  reject: (error: unknown) => void;
}

export type KeeperWorker = Pick<Worker, 'postMessage' | 'addEventListener' | 'terminate'>;

const ROLL_CALL_MS = 1000;
/** Longer than a slow phone's worker is deaf while it copies a document of years. */
const MAX_MISSED_ROLL_CALLS = 5;

export class RemoteKeeper implements DocumentKeeper {
  private readonly calls = new Map<number, Call>();
  private lastId = 0;
  private standIn: DocumentKeeper | undefined;
  private rollCalls: ReturnType<typeof setInterval> | undefined;
  private missedRollCalls = 0;

  constructor(
    private readonly worker: KeeperWorker,
    private readonly createStandIn: () => DocumentKeeper = () => new DatabaseKeeper(),
  ) {
    worker.addEventListener('message', (event) => this.receive((event as MessageEvent).data));
    worker.addEventListener('error', () => this.takeOver());
  }

  read(knownRevision?: number): Promise<Reading | undefined> {
    return this.call('read', knownRevision);
  }

  readRecovery(): Promise<StoredValue> {
    return this.call('readRecovery');
  }

  readImportTime(): Promise<number | undefined> {
    return this.call('readImportTime');
  }

  parseBackup(...inputs: Parameters<DocumentKeeper['parseBackup']>): Promise<StoredValue> {
    return this.call('parseBackup', ...inputs);
  }

  exportFile(): Promise<Blob> {
    return this.call('exportFile');
  }

  write(change: DocumentChange, revision: number): Promise<{ revision: number; backupDue: boolean }> {
    return this.call('write', change, revision);
  }

  replace(change: DocumentChange, recovery: Recovery, revision?: number): Promise<number> {
    return this.call('replace', change, recovery, revision);
  }

  createBackup(): Promise<void> {
    return this.call('createBackup');
  }

  listBackups(): Promise<BackupSummary[]> {
    return this.call('listBackups');
  }

  readBackup(key: string): Promise<string | undefined> {
    return this.call('readBackup', key);
  }

  private call<Result>(operation: KeeperOperation, ...inputs: unknown[]): Promise<Result> {
    const request: KeeperRequest = { id: ++this.lastId, operation, inputs };
    if (this.standIn) return askDirectly(this.standIn, request) as Promise<Result>;
    return new Promise<unknown>((resolve, reject) => {
      this.post(request).catch((error) => {
        this.calls.delete(request.id);
        reject(error);
      });
      this.calls.set(request.id, { request, parcels: new ParcelCollector(), resolve, reject });
      this.rollCalls ??= setInterval(() => this.callRoll(), ROLL_CALL_MS);
    }) as Promise<Result>;
  }

  private async post(request: KeeperRequest): Promise<void> {
    const [change, ...others] = request.inputs as [DocumentChange, ...unknown[]];
    const writes = request.operation === 'write' || request.operation === 'replace';
    if (!writes || !isBulky(change)) return this.worker.postMessage(request);
    const [outline, packed] = await packChange(change);
    this.worker.postMessage({ ...request, inputs: [outline, ...others], packed }, buffersOf(packed));
  }

  private callRoll(): void {
    if (this.calls.size === 0) {
      clearInterval(this.rollCalls);
      this.rollCalls = undefined;
    } else if (this.missedRollCalls++ < MAX_MISSED_ROLL_CALLS) this.worker.postMessage(ROLL_CALL);
    else this.takeOver();
  }

  private receive(reply: KeeperReply | typeof ROLL_CALL): void {
    this.missedRollCalls = 0;
    if (reply === ROLL_CALL) return;
    const call = this.calls.get(reply.id);
    if (!call) return;
    if (reply.kind === 'parcel') {
      call.parcels.receive(reply.parcel);
      return;
    }
    this.calls.delete(reply.id);
    if (reply.kind === 'failure') {
      call.reject(reply.isForeignWrite ? new ForeignWriteError() : reply.error);
    } else if (holdsDocument(reply.result)) {
      call.resolve({ ...reply.result, value: call.parcels.join(reply.result.value) });
    } else {
      call.resolve(reply.result);
    }
  }

  private takeOver(): void {
    if (this.standIn) return;
    this.worker.terminate();
    this.standIn = this.createStandIn();
    for (const { request, resolve, reject } of this.calls.values()) {
      askDirectly(this.standIn, request).then(resolve, reject);
    }
    this.calls.clear();
  }
}

const askDirectly = (keeper: DocumentKeeper, { operation, inputs }: KeeperRequest): Promise<unknown> =>
  (keeper[operation] as (...inputs: unknown[]) => Promise<unknown>).apply(keeper, inputs);

/** A worker takes as long to start as the app's code to arrive, so a page may start this one ahead and leave it here. */
const page = globalThis as { earlyKeeperWorker?: Worker };

export function startDocumentKeeper(): DocumentKeeper {
  if (typeof Worker === 'undefined') return new DatabaseKeeper();
  const worker =
    page.earlyKeeperWorker ??
    new Worker(new URL('./document-keeper.worker.ts', import.meta.url), { type: 'module', name: 'document-keeper' });
  delete page.earlyKeeperWorker;
  return new RemoteKeeper(worker);
}
