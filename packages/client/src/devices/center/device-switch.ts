/**
 * One timing device at a time: before one connects, all others are let go.
 *
 * Letting go takes a while. Each wish takes a new generation and gives up once there is a newer one, so that a late
 * answer never stops the device that was chosen afterwards.
 */
export class DeviceSwitch {
  private readonly releases = new Map<string, () => unknown>();
  private generation = 0;

  /** Whoever can hold the radio or the microphone says how it is let go. */
  join(id: string, release: () => unknown): void {
    this.releases.set(id, release);
  }

  /** Ends with nothing when it was overtaken before `connect`. */
  async switchTo<Result>(id: string, connect: () => Promise<Result>): Promise<Result | undefined> {
    const generation = ++this.generation;
    for (const [other, release] of this.releases) {
      if (other !== id) await release();
      if (generation !== this.generation) return undefined;
    }
    return connect();
  }

  releaseAll(): void {
    this.abandon();
    for (const release of this.releases.values()) release();
  }

  /** Whatever has not begun to connect yet never will. */
  abandon(): void {
    this.generation++;
  }
}
