/** A worker's side of numbered requests. Failures travel as data, never as exceptions. */

export type WorkerRpcReply<Value = unknown> =
  { id: number; ok: true; value: Value } | { id: number; ok: false; error: string };

/** Answers every message of this worker with what `answer` gives for it, or with why it gave nothing. */
export function answerRequests<Request>(answer: (request: Request) => unknown): void {
  const reply = (message: WorkerRpcReply) => self.postMessage(message);
  self.addEventListener('message', async ({ data }: MessageEvent<Request & { id: number }>) => {
    try {
      reply({ id: data.id, ok: true, value: await answer(data) });
    } catch (error) {
      reply({ id: data.id, ok: false, error: error instanceof Error ? error.message : String(error) });
    }
  });
}
