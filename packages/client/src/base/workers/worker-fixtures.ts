/** For tests: a worker that notes what it is sent, and says what the test tells it to. */
export class FakeWorker extends EventTarget {
  readonly sent: { id: number }[] = [];
  isEnded = false;

  postMessage(message: { id: number }): void {
    this.sent.push(message);
  }

  reply(data: unknown): void {
    this.dispatchEvent(new MessageEvent('message', { data }));
  }

  terminate(): void {
    this.isEnded = true;
  }
}
