/** `holding`: pressed, but not yet long enough; `ready`: letting go starts the run. */
export type TimerPhase = 'idle' | 'inspecting' | 'holding' | 'ready' | 'running' | 'stopped';
