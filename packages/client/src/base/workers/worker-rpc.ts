/**
 * Numbered requests to a worker that starts when it is first asked.
 *
 * A worker in the middle of a search hears no message, so an abort or a time-out can only end it: its tables
 * go, and every other request fails with it. Callers that have merely lost interest pass no signal.
 */
import { isRecord, isText } from '../value-checks.ts';

export type RpcWorker = Pick<Worker, 'addEventListener' | 'postMessage' | 'terminate'>;

export interface WorkerRpcOptions<Payload> {
  /** Begins every error message. */
  label: string;
  createWorker: () => RpcWorker;
  makeRequest: (id: number, payload: Payload) => unknown;
  /** What is handed over instead of copied. */
  transferOf?: (payload: Payload) => Transferable[];
}

export interface WorkerRpc<Payload, Value> {
  request(payload: Payload, signal?: AbortSignal, timeoutMs?: number): Promise<Value>;
  /** Fails what is pending and ends the worker; the next request starts another. */
  reset(reason?: string): void;
  dispose(reason?: string): void;
}

interface Pending<Value> {
  resolve: (value: Value) => void;
  reject: (error: unknown) => void;
  cleanUp: () => void;
}

export function createWorkerRpc<Payload, Value>(options: WorkerRpcOptions<Payload>): WorkerRpc<Payload, Value> {
  const { label, createWorker, makeRequest, transferOf } = options;
  const pending = new Map<number, Pending<Value>>();
  let current: RpcWorker | undefined;
  let lastId = 0;
  let disposed = false;

  function takePending(id: number): Pending<Value> | undefined {
    const entry = pending.get(id);
    pending.delete(id);
    entry?.cleanUp();
    return entry;
  }

  function failAll(message: string): void {
    for (const id of pending.keys()) takePending(id)?.reject(new Error(message));
    current?.terminate();
    current = undefined;
  }

  function hear(reply: unknown): void {
    if (!isRecord(reply) || typeof reply.id !== 'number') return;
    const entry = takePending(reply.id);
    if (reply.ok === true && 'value' in reply) entry?.resolve(reply.value as Value);
    else if (reply.ok === false && isText(reply.error)) entry?.reject(new Error(reply.error));
    else entry?.reject(new Error(`${label} returned an invalid response`));
  }

  function startWorker(): RpcWorker {
    const worker = createWorker();
    worker.addEventListener('message', ({ data }) => worker === current && hear(data));
    worker.addEventListener('error', ({ message }) => worker === current && failAll(message || `${label} error`));
    return worker;
  }

  return {
    request: (payload, signal, timeoutMs) =>
      new Promise((resolve, reject) => {
        if (disposed) throw new Error(`${label} is disposed`);
        if (signal?.aborted) throw new Error(`${label} request aborted`);
        current ??= startWorker();
        const id = ++lastId;
        const abort = () => failAll(`${label} request aborted`);
        const timer = timeoutMs === undefined ? undefined : setTimeout(abort, timeoutMs);
        signal?.addEventListener('abort', abort);
        const cleanUp = () => {
          clearTimeout(timer);
          signal?.removeEventListener('abort', abort);
        };
        pending.set(id, { resolve, reject, cleanUp });
        try {
          current.postMessage(makeRequest(id, payload), transferOf?.(payload) ?? []);
        } catch (error) {
          takePending(id)?.reject(error);
        }
      }),
    reset: (reason = `${label} reset`) => failAll(reason),
    dispose(reason = `${label} disposed`) {
      disposed = true;
      failAll(reason);
    },
  };
}
