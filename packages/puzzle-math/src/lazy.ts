/** A value that is built when it is first asked for, and kept. */
export function lazy<T extends object>(build: () => T): () => T {
  let built: T | undefined;
  return () => {
    built ??= build();
    return built;
  };
}

/** The same for a family of values, one for each list of arguments. */
export function lazyEach<Key extends readonly (string | number | boolean)[], T extends object>(
  build: (...key: Key) => T,
): (...key: Key) => T {
  const built = new Map<string, T>();
  return (...key) => {
    const name = key.join();
    if (!built.has(name)) built.set(name, build(...key));
    return built.get(name)!;
  };
}
