/**
 * The move texts of the simulated cube: moves, groups, commutators, conjugates, comments, and the signs that speak to
 * its queue. What can't be read is passed over. Here "2R" is the second layer alone; to the facelet cube it is two.
 */

/** Sign, prime, amount, prime. The second choice passes over digits that lead to no letter. */
const TOKEN = /([*#~;.xyz]|[\d-]*[bsfdeulmr]w*)(')?(\d*)(')?|[\d-]+/gi;
const BARE_MOVE = /^(?:[*#~;.xyz]|[\d-]*[bsfdeulmr]w*)$/i;
const GROUP = /^(?:\((.*)\)|(\[.*\]))(')?(\d*)(')?$/;

/** Texts come from imported files, where "(R U)999999999" must not hang the app. */
const MAX_MOVES = 200_000;
const MAX_DEPTH = 128;

type Suffix = [reverse: boolean, times: number];

const suffixOf = ([prime, digits, latePrime]: (string | undefined)[]): Suffix => [
  prime !== latePrime,
  digits ? Number(digits) : 1,
];

function matchMoveToken(text: string): [sign: string, ...Suffix] | undefined {
  TOKEN.lastIndex = 0;
  for (let match = TOKEN.exec(text); match; match = TOKEN.exec(text)) {
    if (match[1]) return [match[1], ...suffixOf(match.slice(2))];
  }
  return undefined;
}

export class MoveToken {
  readonly sign: string;
  readonly reverse: boolean;
  readonly times: number;

  /** A prime or an amount in the sign counts too. */
  constructor(text: string, reverse = false, times = 1) {
    const [sign, isPrimed, amount] = matchMoveToken(text) ?? [text, false, 1];
    const lowered = /[XYZ]/.test(sign) ? sign.toLowerCase() : sign;
    this.sign = /w/i.test(lowered) ? lowered.toUpperCase().replace('W', 'w') : lowered;
    this.reverse = reverse !== isPrimed;
    this.times = times * amount;
  }

  get value(): string {
    if (this.times === 0) return '';
    return `${this.sign}${this.times === 1 ? '' : this.times}${this.reverse ? "'" : ''}`;
  }
}

const depthStep = (character: string): number => Number('(['.includes(character)) - Number(')]'.includes(character));

export class MoveTree {
  /** Characters that never start a move of their own. */
  static readonly AFFIX = "'Ww0123456789-";

  /** Each move, and each bracket with its suffix. A line break parts moves as a blank does. */
  static SPLIT_SEGMENT(text: string): string[] {
    const segments: string[] = [];
    let [segment, depth, hasBody] = ['', 0, false];
    for (const character of text.replace(/\/\/.*/g, '').replace(/\s/g, ' ')) {
      if (MoveTree.AFFIX.includes(character)) {
        segment += character;
        continue;
      }
      if (hasBody && depth === 0) {
        segments.push(segment);
        [segment, hasBody] = ['', false];
      }
      if (character === ' ' && !segment) continue;
      segment += character;
      const step = depthStep(character);
      depth = Math.max(0, depth + step);
      hasBody ||= step === 0;
    }
    return segment ? [...segments, segment] : segments;
  }

  /** Part, separator, part, … */
  static SPLIT_BRACKET(text: string): string[] {
    const pieces: string[] = [];
    let [part, depth] = ['', 0];
    for (const character of text) {
      depth += depthStep(character);
      if (depth === 0 && ',:'.includes(character)) {
        pieces.push(part, character);
        part = '';
      } else part += character;
    }
    return part ? [...pieces, part] : pieces;
  }

  readonly children: MoveTree[] = [];
  /** A leaf's move; a branch's has no sign, and inverts and repeats its children. */
  readonly twist: MoveToken;
  /** How many steps its expansion takes: known, and refused, before any of them is made. */
  private readonly cost: number;

  constructor(source: string | MoveTree, reverse = false, times = 1, depth = 0) {
    if (depth > MAX_DEPTH) throw new Error('Algorithm nesting is too deep');
    const isLeaf = typeof source === 'string' && BARE_MOVE.test(source);
    this.twist = new MoveToken(isLeaf ? source : '', reverse, times);
    if (typeof source !== 'string') this.children = [source];
    else if (!isLeaf) {
      const segments = MoveTree.SPLIT_SEGMENT(source.replace(/[‘＇’]/g, "'"));
      this.children = segments.flatMap((segment) => treesOf(segment, depth + 1));
    }
    const once = this.children.reduce((sum, child) => sum + child.cost, 0);
    this.cost = isLeaf ? 1 : Math.max(1, times) * Math.max(1, once);
    if (this.cost > MAX_MOVES) throw new Error('Too many repeated moves');
  }

  parse(reverse = false): MoveToken[] {
    const tokens: MoveToken[] = [];
    this.expand(reverse, tokens);
    return tokens;
  }

  private expand(reverse: boolean, tokens: MoveToken[]): void {
    const { sign, times } = this.twist;
    const isInverted = this.twist.reverse !== reverse;
    if (sign) {
      tokens.push(reverse ? new MoveToken(sign, isInverted, times) : this.twist);
      return;
    }
    const children = isInverted ? [...this.children].reverse() : this.children;
    for (let round = 0; round < times; round++) for (const child of children) child.expand(isInverted, tokens);
  }
}

function treesOf(segment: string, depth: number): MoveTree[] {
  const [, round, square, ...suffix] = GROUP.exec(segment) ?? [];
  if (round !== undefined) return [new MoveTree(round, ...suffixOf(suffix), depth)];
  if (square && /[,:|]/.test(square.slice(2, -2))) {
    if (square !== segment) return [new MoveTree(square, ...suffixOf(suffix), depth)];
    const [first = '', separator, second = ''] = MoveTree.SPLIT_BRACKET(square.slice(1, -1));
    if (!separator) return [];
    const [a, b] = [new MoveTree(first, false, 1, depth), new MoveTree(second, false, 1, depth)];
    return [a, b, new MoveTree(a, true), ...(separator === ',' ? [new MoveTree(b, true)] : [])];
  }
  const move = matchMoveToken(segment);
  return move ? [new MoveTree(...move, depth)] : [];
}
