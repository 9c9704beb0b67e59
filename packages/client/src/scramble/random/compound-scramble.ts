/** Scrambles of events that are several puzzles, or one with more to do after its scramble. */
import type { TimerEventId } from '../../catalogue/timer-events.ts';

/** The events whose scrambles make up the compound one, in order. */
export const COMPOUND_CHILD_EVENTS: ReadonlyMap<string, readonly TimerEventId[]> = new Map<
  TimerEventId,
  readonly TimerEventId[]
>([
  ['333mbld', ['333', '333', '333']],
  ['666bld', ['666']],
  ['777bld', ['777']],
  ['r3', ['222', '333']],
  ['r4', ['222', '333', '444']],
  ['r5', ['222', '333', '444', '555']],
  ['magic', []],
  ['mmagic', []],
]);

/**
 * Every child event of r3, r4 and r5 needs an entry here, or its line in the relay text would
 * begin with "undefined".
 */
export const RELAY_LABELS: ReadonlyMap<string, string> = new Map([
  ['222', '2x2'],
  ['333', '3x3'],
  ['444', '4x4'],
  ['555', '5x5'],
]);

function direction(random: () => number): string {
  const draw = random();
  // Negating the whole test refuses NaN too, since both of its comparisons are false. A draw of 1
  // is out of range; 0.5 is the lowest that gives Backward.
  if (!(draw >= 0 && draw < 1)) throw new Error('compound scramble random source must return a value in [0, 1)');
  return draw < 0.5 ? 'Forward' : 'Backward';
}

export function compoundScramble(
  event: string,
  children: readonly string[],
  random: () => number = Math.random,
): string {
  const childEvents = COMPOUND_CHILD_EVENTS.get(event);
  // An event missing from the map has an undefined count, which no length equals, so it stops here
  // as well. The two magic events pass with zero children.
  if (children.length !== childEvents?.length) throw new Error(`compound scramble child count mismatch for ${event}`);
  const texts = children.map((child) => child.trim());
  if (texts.includes('')) throw new Error('compound scramble child was empty');
  switch (event) {
    case '333mbld':
      return texts.map((text, i) => `Solve ${i + 1} of ${texts.length}: ${text}`).join('\n');
    case '666bld':
      return `${texts[0]} 3Rw Uw`;
    case '777bld':
      return `${texts[0]} 3Rw 3Uw`;
    case 'magic':
      return direction(random);
    case 'mmagic':
      return `M ${direction(random)}`;
    default:
      // The relays r3, r4 and r5 end up here: texts A and B for r3 become "2x2: A" and "3x3: B", a
      // line each.
      return texts.map((text, i) => `${RELAY_LABELS.get(childEvents[i] ?? '')}: ${text}`).join('\n');
  }
}
