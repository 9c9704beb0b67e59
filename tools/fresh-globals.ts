import { vi } from 'vitest';

/**
 * Runs before each test file that shares a process with others, and takes back the clock, the globals
 * and the environment that the file before it replaced. Vitest takes back its spies.
 */
vi.useRealTimers();
vi.unstubAllGlobals();
vi.unstubAllEnvs();
