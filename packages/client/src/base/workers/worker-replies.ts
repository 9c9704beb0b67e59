/** A worker's side of numbered requests. Failures travel as data, never as exceptions. */

export type WorkerRpcReply<Value = unknown> =
  { id: number; ok: true; value: Value } | { id: number; ok: false; error: string };

/** Answers every message of this worker with what `answer` gives for it, or with why it gave nothing. */
export function answerRequests<Request, Value = unknown>(
  answer: (request: Request) => Value,
  transferOf?: (value: Awaited<Value>) => Transferable[],
): void {
  const reply = (message: WorkerRpcReply, transfer: Transferable[] = []) => self.postMessage(message, { transfer });
  self.addEventListener('message', async ({ data }: MessageEvent<Request & { id: number }>) => {
    try {
      const value = await answer(data);
      reply({ id: data.id, ok: true, value }, transferOf?.(value));
    } catch (error) {
      reply({ id: data.id, ok: false, error: error instanceof Error ? error.message : String(error) });
    }
  });
}
