let asked = false;

/** Asks the browser once not to evict what the app has stored when space runs short. */
export function askToKeepStorage(): void {
  if (asked) return;
  asked = true;
  // Where the answer is no, or the page may not ask, data is kept as long as the browser sees fit.
  void globalThis.navigator?.storage?.persist?.().catch(() => false);
}
