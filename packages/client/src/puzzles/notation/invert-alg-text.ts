import { Alg } from '@tavrinel/vortal/notation/alg.ts';

/** The moves that undo a text of moves; empty when it cannot be read. */
export function invertAlgText(text: string): string {
  try {
    return Alg.fromString(text).invert().toString();
  } catch {
    // Texts come from people and old records; one that is no alg has no inverse to show.
    return '';
  }
}
