/** Keeps two ways into a room from overlapping: only the newest token counts, and an exclusive one bars newer ones. */
export function createExclusiveGate() {
  let latest = 0;
  let exclusive: number | undefined;
  return {
    beginExclusive(): number | undefined {
      if (exclusive !== undefined) return undefined;
      exclusive = ++latest;
      return exclusive;
    },
    beginBackground: (): number | undefined => (exclusive === undefined ? ++latest : undefined),
    isCurrent: (token: number | undefined): boolean => token === latest,
    finish(token: number): boolean {
      if (token !== exclusive) return false;
      exclusive = undefined;
      return true;
    },
    cancel(): void {
      latest++;
      exclusive = undefined;
    },
  };
}
