/** The solver's own list of scrambles, served round and round. */
import { normalizeScrambleText } from '../puzzles/notation/scramble-text.ts';

/** One text of the list in one visit: solves from two lists, or from two versions of one, are told apart. */
export interface TimerSourceInstance {
  readonly instanceId: string;
  readonly rawValue: string;
  readonly revision: number;
}

export function createTimerSourceInstance(instanceId: string, rawValue: string): TimerSourceInstance {
  if (!instanceId) throw new Error('timer source instance id is required');
  return { instanceId, rawValue, revision: 0 };
}

export const reviseTimerSourceInstance = (instance: TimerSourceInstance, rawValue: string): TimerSourceInstance =>
  rawValue === instance.rawValue ? instance : { ...instance, rawValue, revision: instance.revision + 1 };

export const timerSourceInstanceKey = (event: string, { instanceId, revision }: TimerSourceInstance): string =>
  `manual|${event}|${instanceId}|${revision}`;

/** "1)", "1." or "1、" at the front of a line, unless that is the rest of a turn such as "(3, 1)". */
const listNumber = /(?<!\(-?\d,\s*)^ *\d+[.)、](?!\d)/m;

/**
 * One a line. A numbered one lasts until the next number or an empty line, since Megaminx and relay scrambles have
 * several lines.
 */
export const parseManualScrambles = (text: string): string[] =>
  normalizeScrambleText(text)
    .split(/\n\s*\n/)
    .flatMap((part) => {
      const [lines = '', ...numbered] = part.split(listNumber);
      return [...lines.split('\n'), ...numbered];
    })
    .map((scramble) => scramble.trim())
    .filter(Boolean);

export function nextManualScramble(lines: readonly string[], cursor: number): { scramble: string; cursor: number } {
  if (lines.length === 0) return { scramble: '', cursor: 0 };
  return { scramble: lines[cursor % lines.length]!, cursor: (cursor + 1) % lines.length };
}
