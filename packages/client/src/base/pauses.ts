/** For long work on the UI thread, done in small steps between which the screen gets its turn. */

const LONGEST_STRETCH_MS = 20;
let lastPauseMs = 0;

/** Waits for the next task once the work has gone on for a while. By a message: hidden pages slow timers down. */
export async function pauseIfDue(): Promise<void> {
  if (performance.now() - lastPauseMs < LONGEST_STRETCH_MS) return;
  const { port1, port2 } = new MessageChannel();
  await new Promise((resolve) => {
    port1.onmessage = resolve;
    port2.postMessage(0);
  });
  port1.close();
  lastPauseMs = performance.now();
}
