/** How much of a source has been served, where it is so small that all its scrambles are known. */

export interface WcaPoolProgress {
  readonly seen: number;
  readonly total: number;
}

export class WcaPoolProgressTracker {
  private readonly closedSets = new Map<string, ReadonlySet<string>>();
  private readonly served = new Map<string, Set<string>>();

  registerClosedSet(key: string, slots: readonly string[]): void {
    this.closedSets.set(key, new Set(slots));
  }

  noteServed(key: string, slot: string): void {
    this.served.set(key, (this.served.get(key) ?? new Set<string>()).add(slot));
  }

  get(key: string): WcaPoolProgress | undefined {
    const slots = [...(this.closedSets.get(key) ?? [])];
    const seen = slots.filter((slot) => this.served.get(key)?.has(slot)).length;
    return slots.length > 0 ? { seen, total: slots.length } : undefined;
  }
}
