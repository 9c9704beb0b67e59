/** Code that arrives when it is first asked for. A failed load is forgotten, so the next call tries again. */
export interface Late<Value> {
  (): Promise<Value>;
  /** For callers that have nothing to do until it is there. */
  loaded?: Value;
}

export function late<Value>(load: () => Promise<Value>): Late<Value> {
  let loading: Promise<Value> | undefined;
  const get: Late<Value> = () =>
    (loading ??= load().then(
      (value) => (get.loaded = value),
      (error) => {
        loading = undefined;
        throw error;
      },
    ));
  return get;
}
