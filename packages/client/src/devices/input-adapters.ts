/** The kinds of device that can drive the timer besides the screen and the keyboard, and what each of them can do. */

export type TimerDeviceKind = 'smart-cube' | 'smart-timer' | 'stackmat';

export interface InputAdapterRegistration {
  readonly id: TimerDeviceKind;
  readonly kind: TimerDeviceKind;
  readonly labelKey: string;
  readonly capabilities: {
    readonly connect: true;
    readonly disconnect: true;
    /** Reports the state of the cube. */
    readonly state?: true;
    /** Its state can be set back to solved. */
    readonly reset?: true;
    /** Times the solve itself. */
    readonly autoTiming?: true;
  };
}

const link = { connect: true, disconnect: true } as const;

export const INPUT_ADAPTERS: readonly InputAdapterRegistration[] = Object.freeze([
  { id: 'smart-cube', kind: 'smart-cube', labelKey: 'smartCube', capabilities: { ...link, state: true, reset: true } },
  { id: 'smart-timer', kind: 'smart-timer', labelKey: 'smartTimer', capabilities: { ...link, autoTiming: true } },
  { id: 'stackmat', kind: 'stackmat', labelKey: 'stackmat', capabilities: { ...link, autoTiming: true } },
]);

export interface InputAdapterRegistry {
  readonly get: (id: string) => InputAdapterRegistration | undefined;
  readonly list: () => readonly InputAdapterRegistration[];
}

/** The kinds that this host offers, in the order of the registrations. */
export function createInputAdapterRegistry(offer: {
  readonly adapterIds: Iterable<string>;
  readonly registrations: readonly InputAdapterRegistration[];
}): InputAdapterRegistry {
  const ids = new Set(offer.adapterIds);
  const kept = Object.freeze(offer.registrations.filter(({ id }) => ids.has(id)));
  return { get: (id) => kept.find((adapter) => adapter.id === id), list: () => kept };
}
