/**
 * The keeper in its worker, as the page calls it.
 *
 * When the worker dies another takes its place, and what was under way is asked again, which is safe: a write that had
 * arrived has left its receipt. Should no worker load, the page keeps the document itself: slower, but no solve waits.
 * It also does by itself what two workers did not survive.
 *
 * A worker that the system ends says nothing. So while an answer is awaited it is called every second, and given up
 * when it stays silent. Calls are counted, not seconds: a page that was frozen wakes with its worker. One that reads or
 * writes years of recorded turns is deaf for long and yet well: it holds a lock, which the browser takes from the dead.
 */
import { createRandomId } from '../base/timer-environment.ts';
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
  isAskedAgain: boolean;
  parcels: ParcelCollector;
  resolve: (result: unknown) => void;
  reject: (error: unknown) => void;
}

export interface KeeperWorker extends Pick<Worker, 'postMessage' | 'addEventListener' | 'terminate'> {
  /** The worker's own name, and that of the lock it holds while it reads, writes or answers. */
  lifeLock?: string;
}

const ROLL_CALL_MS = 1000;
const MAX_MISSED_ROLL_CALLS = 5;

/** Only secure pages have locks. Without them silence alone decides. */
async function isLocked(name: string | undefined): Promise<boolean> {
  const locks = await globalThis.navigator?.locks?.query().catch(() => undefined);
  return [locks?.held, locks?.pending].some((list) => list?.some((lock) => lock.name === name));
}

export class RemoteKeeper implements DocumentKeeper {
  private readonly calls = new Map<number, Call>();
  private lastId = 0;
  private standIn: DocumentKeeper | undefined;
  private rollCalls: ReturnType<typeof setInterval> | undefined;
  private missedRollCalls = 0;
  private hasAnswered = false;

  constructor(
    private worker: KeeperWorker,
    private readonly startAnother?: () => KeeperWorker,
  ) {
    this.employ(worker);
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

  createDueBackup(): Promise<void> {
    return this.call('createDueBackup');
  }

  listBackups(): Promise<BackupSummary[]> {
    return this.call('listBackups');
  }

  readBackup(key: string): Promise<string | undefined> {
    return this.call('readBackup', key);
  }

  private employ(worker: KeeperWorker): void {
    this.worker = worker;
    this.hasAnswered = false;
    this.missedRollCalls = 0;
    worker.addEventListener('message', (event) => {
      if (worker === this.worker) this.receive((event as MessageEvent).data);
    });
    worker.addEventListener('error', () => this.replaceWorker(worker));
  }

  private call<Result>(operation: KeeperOperation, ...inputs: unknown[]): Promise<Result> {
    const request: KeeperRequest = { id: ++this.lastId, operation, inputs };
    if (this.standIn) return askDirectly(this.standIn, request) as Promise<Result>;
    return new Promise<unknown>((resolve, reject) => {
      this.ask({ request, isAskedAgain: false, parcels: new ParcelCollector(), resolve, reject });
      this.rollCalls ??= setInterval(() => void this.callRoll(), ROLL_CALL_MS);
    }) as Promise<Result>;
  }

  private ask(call: Call): void {
    const { id } = call.request;
    this.calls.set(id, call);
    this.post(call.request).catch((error) => {
      this.calls.delete(id);
      call.reject(error);
    });
  }

  private async post(request: KeeperRequest): Promise<void> {
    const { worker } = this;
    const [change, ...others] = request.inputs as [DocumentChange, ...unknown[]];
    const writes = request.operation === 'write' || request.operation === 'replace';
    if (!writes || !isBulky(change)) return worker.postMessage(request);
    const [outline, packed] = await packChange(change);
    worker.postMessage({ ...request, inputs: [outline, ...others], packed }, buffersOf(packed));
  }

  private async callRoll(): Promise<void> {
    const { worker } = this;
    if (this.calls.size === 0) {
      clearInterval(this.rollCalls);
      this.rollCalls = undefined;
    } else if (this.missedRollCalls++ < MAX_MISSED_ROLL_CALLS) worker.postMessage(ROLL_CALL);
    else if (!(await isLocked(worker.lifeLock)) && this.missedRollCalls > MAX_MISSED_ROLL_CALLS)
      this.replaceWorker(worker);
  }

  private receive(reply: KeeperReply | typeof ROLL_CALL): void {
    this.missedRollCalls = 0;
    this.hasAnswered = true;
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

  private replaceWorker(worker: KeeperWorker): void {
    if (worker !== this.worker || this.standIn) return;
    worker.terminate();
    const underWay = [...this.calls.values()];
    this.calls.clear();
    if (this.hasAnswered && this.startAnother) this.employ(this.startAnother());
    else this.standIn = new DatabaseKeeper();
    for (const call of underWay) {
      if (this.standIn || call.isAskedAgain) {
        askDirectly(this.standIn ?? new DatabaseKeeper(), call.request).then(call.resolve, call.reject);
      } else this.ask({ ...call, isAskedAgain: true, parcels: new ParcelCollector() });
    }
  }
}

const askDirectly = (keeper: DocumentKeeper, { operation, inputs }: KeeperRequest): Promise<unknown> =>
  (keeper[operation] as (...inputs: unknown[]) => Promise<unknown>).apply(keeper, inputs);

/** A worker takes as long to start as the app's code to arrive, so a page may start this one ahead and leave it here. */
const page = globalThis as { earlyKeeperWorker?: KeeperWorker };

export function startDocumentKeeper(): DocumentKeeper {
  if (typeof Worker === 'undefined') return new DatabaseKeeper();
  const start = () => {
    const name = `document-keeper ${createRandomId()}`;
    const worker = new Worker(new URL('./document-keeper.worker.ts', import.meta.url), { type: 'module', name });
    return Object.assign(worker, { lifeLock: name });
  };
  const worker = page.earlyKeeperWorker ?? start();
  delete page.earlyKeeperWorker;
  return new RemoteKeeper(worker, start);
}
