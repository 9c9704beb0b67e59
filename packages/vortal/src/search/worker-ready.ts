/** The worker's first message, once it answers calls. */
export const WORKER_READY = 'search worker ready';
