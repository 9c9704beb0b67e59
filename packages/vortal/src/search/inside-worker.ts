/** Searches hold a thread for long: they refuse to run anywhere but in the search worker. */
let isInsideWorker = false;

export function enterWorker(): void {
  isInsideWorker = true;
}

export function mustBeInsideWorker(): void {
  if (isInsideWorker) return;
  throw new Error(
    'Must be called from inside a worker, to avoid impact on page performance. Try importing from the top level of `vortal/solve`?',
  );
}
