/**
 * The table of scramble types, and what their scramblers share: case choice, random moves, templates.
 *
 * Scrambler modules register their keys here and do nothing else at load. Every random draw goes through the
 * library's one source in a fixed order, refused draws included, so that a seed always gives the same scramble.
 */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';

/**
 * Makes one scramble. What `length` means, and whether it is read, depends on the type; `state` is the chosen case,
 * `neut` the colour neutrality. Nothing in return means that this call could make no scramble.
 */
export type ScramblerCallback = (type: string, length?: number, state?: CaseState, neut?: number) => string | undefined;

/** A case index, or for types without weighted cases the flags of what is chosen. */
export type CaseState = number | readonly number[];

/** Draws a case's picture on a target, or returns its data. */
export type CaseImage = (caseIndex: number, target?: unknown) => unknown;

/** The cases of a training type: position 0 gives their names, 1 their weights, 2 the picture function. */
export type ScramblerExtra = readonly [names: readonly string[], weights: readonly number[], image?: CaseImage];
export type ExtraAccessor = (position: number) => unknown;

/** A move text, or several of which one is drawn. */
export type MoveSlot = string | readonly string[];

/** Calls chain: `reg('a', f)('b', g)`. Case data goes with a single key only. */
export type Register = (
  type: string | readonly string[],
  callback: ScramblerCallback,
  extra?: ScramblerExtra | ExtraAccessor,
) => Register;

export interface ScramblerRegistry {
  readonly scramblers: Readonly<Record<string, ScramblerCallback | undefined>>;
  readonly reg: Register;
  /** Calls the scrambler of a key, which must exist. */
  scramble(type: string, length?: number, state?: CaseState, neut?: number): string;
  getExtra(type: string, idx: number): unknown;
  /** Random moves; two in a row on one axis group never use the same slot. */
  mega(turns?: readonly (readonly MoveSlot[])[], suffixes?: readonly string[] | 0, length?: number): string;
  /** Replaces `${key}`, `${[key, length]}` by scrambles and `#{turns, suffixes, length}` by random moves. */
  formatScramble(text: string): string;
  fixCase(cases: number | undefined, probs: readonly number[]): number;
  rndState(filter: readonly number[] | undefined, probs: readonly number[] | undefined): CaseState | undefined;
  /** 0: cases by weight, 1: all equally likely, 2: all once before any returns. */
  setEqPr(mode: number | string): void;
  getEqPr(): number;
  toTxt(text: string): string;
}

export function createRegistry(random: RandomSource): ScramblerRegistry {
  const { rn, rndEl, rndProb } = random;
  const scramblers: Record<string, ScramblerCallback> = Object.create(null);
  const extras = new Map<string, ExtraAccessor>();
  let equalProb = 0;
  let millerCnt = -1;

  scramblers.blank = () => 'N/A';

  const reg: Register = (type, callback, extra) => {
    if (typeof type !== 'string') {
      for (const key of type) scramblers[key] = callback;
      return reg;
    }
    if (type === '333') for (const key of ['333ft', '333oh', 'mrbl']) scramblers[key] = callback;
    scramblers[type] = callback;
    if (typeof extra === 'function') extras.set(type, extra);
    else if (extra) extras.set(type, (position) => extra[position]);
    return reg;
  };

  const scramble = (type: string, length?: number, state?: CaseState, neut?: number): string => {
    const callback = scramblers[type];
    if (!callback) throw new Error(`unknown scramble key: ${type}`);
    const text = callback(type, length, state, neut);
    if (text === undefined) throw new Error(`no scramble for key: ${type}`);
    return text;
  };

  const mega: ScramblerRegistry['mega'] = (turns = [['']], suffixes, length = 0) => {
    const endings = suffixes || [''];
    const moves: string[] = [];
    const used = new Set<number>();
    let axis = -1;
    while (moves.length < length) {
      const group = rn(turns.length);
      const place = rn(turns[group]!.length);
      if (group !== axis) {
        axis = group;
        used.clear();
      }
      if (used.has(place)) continue;
      used.add(place);
      const slot = turns[group]![place]!;
      const move = typeof slot === 'string' ? slot : rndEl(slot);
      moves.push(move + rndEl(endings));
    }
    return moves.join(' ');
  };

  const formatScramble = (text: string): string =>
    text.replace(/([$#])\{([^}]+)\}/g, (_, mark: string, content: string) => {
      if (mark === '#') return mega(...(JSON.parse(`[${content}]`) as Parameters<typeof mega>));
      const request = content.startsWith('[') ? JSON.parse(content) : [content];
      const [type, ...rest] = request as [string | number, number?, CaseState?, number?];
      if (!scramblers[type]) throw new Error(`this scramble needs the key ${type}, which has no scrambler`);
      return scramble(String(type), ...rest);
    });

  /** The next counter value; the first one is drawn. */
  const nextCount = () => {
    millerCnt = millerCnt < 0 ? rn(65536) : millerCnt + 1;
    return millerCnt;
  };
  const strictlyEqual = (n: number) => {
    const count = nextCount();
    return MillerShuffle(count % n, Math.floor(count / n), n);
  };

  return {
    scramblers,
    reg,
    scramble,
    getExtra: (type, idx) => extras.get(type)?.(idx),
    mega,
    formatScramble,
    fixCase(cases, probs) {
      if (cases !== undefined && cases !== null) return cases;
      if (equalProb === 2) return strictlyEqual(probs.length);
      return equalProb === 1 ? rn(probs.length) : rndProb(probs);
    },
    rndState(filter, probs) {
      if (!probs) return undefined;
      const enabled = [...(filter ?? probs)];
      if (probs[0] === 0) return enabled;
      if (equalProb === 2) {
        const places = enabled.flatMap((flag, i) => (flag ? [i] : []));
        return places.length === 0 ? undefined : places[strictlyEqual(places.length)]!;
      }
      return rndProb(probs.map((weight, i) => (enabled[i] ? (equalProb === 1 ? 1 : weight) : 0)));
    },
    setEqPr(mode) {
      equalProb = Math.trunc(Number.parseFloat(String(mode))) || 0;
    },
    getEqPr: () => equalProb,
    toTxt,
  };
}

/** The text without display markup: spans, fill marks, line-break marks and backquotes. */
export function toTxt(text: string): string {
  return text
    .replace(/<span\b[^>]*>(.*?)<\/span>/gi, '$1 ')
    .replaceAll('~', '')
    .replaceAll('\\n', '\n')
    .replace(/`(.*?)`/g, '$1');
}

/** Item `idx` of shuffle number `permIdx` of 0..length−1, without keeping the shuffled list. */
export function MillerShuffle(idx: number, permIdx: number, length: number): number {
  if (length <= 0 || idx < 0 || permIdx < 0) return 0;
  const p1 = 24317;
  const p2 = 32141;
  const p3 = 63629;
  const randR = permIdx + Math.floor(idx / length) * 131;
  const r1 = (randR % p1) + 42;
  const r2 = ((randR * 137) ^ r1) % p2;
  const r3 = (r1 + r2 + p3) % length;
  const r4 = r1 ^ r2 ^ r3;
  const rx = (Math.floor(randR / length) % length) + 1;
  const rx2 = (Math.floor(randR / (length * length)) % length) + 1;
  let s = (idx + randR) % length;
  if (s % 3 === 0) s = (((s / 3) * p1 + r1) % Math.floor((length + 2) / 3)) * 3;
  if (s % 2 === 0) s = (((s / 2) * p2 + r2) % Math.floor((length + 1) / 2)) * 2;
  if (s < Math.floor(length / 2)) s = (s * p3 + r4) % Math.floor(length / 2);
  if ((s ^ rx) < length) s ^= rx;
  s = (s * p3 + r3) % length;
  if ((s ^ rx2) < length) s ^= rx2;
  return s;
}
