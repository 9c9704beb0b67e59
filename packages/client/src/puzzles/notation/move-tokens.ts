/**
 * Reads cube moves one by one, as people write them: no blank needed between moves, never a failure.
 *
 * Lighter than the notation tree, which refuses a text with a single slip: here what can't be read is handed back.
 * It reads for scrambles and reconstructions that are counted or rewritten; a layer prefix ("2R") makes a wide turn.
 */

/** Layer prefix, letter, wide mark, amount, prime. */
export const MOVE_TOKEN_PATTERN = /^(\d+(?:-\d+)?)?([RLUDFBMSExyzrludfbmse])(w)?(\d+)?(')?/;

export interface AlgMoveToken {
  raw: string;
  /** The letter, with its "w". */
  family: string;
  layer?: string;
  /** Negative when turned back. */
  amount: number;
  kind: 'rotation' | 'slice' | 'wide' | 'face';
}

export type MoveMetric = 'etm' | 'stm' | 'sqtm' | 'htm' | 'qtm';

function kindOf(letter: string, isWide: boolean): AlgMoveToken['kind'] {
  if ('xyz'.includes(letter)) return 'rotation';
  if ('MSEmse'.includes(letter)) return 'slice';
  return isWide || 'rludfb'.includes(letter) ? 'wide' : 'face';
}

function readToken(text: string): AlgMoveToken | null {
  const match = MOVE_TOKEN_PATTERN.exec(text);
  if (!match) return null;
  const [raw, layer, letter = '', w = '', digits = '1', prime] = match;
  return {
    raw,
    family: letter + w,
    ...(layer && { layer }),
    amount: prime ? -Number(digits) : Number(digits),
    kind: kindOf(letter, Boolean(w || layer)),
  };
}

export function parseMoves(text: string): { moves: AlgMoveToken[]; junk: string[] } {
  const moves: AlgMoveToken[] = [];
  const junk: string[] = [];
  for (const [word] of text.matchAll(/\S+/g)) {
    let rest = word;
    while (rest) {
      const move = readToken(rest);
      if (!move) {
        junk.push(rest);
        break;
      }
      moves.push(move);
      rest = rest.slice(move.raw.length);
    }
  }
  return { moves, junk };
}

export function formatMove({ layer = '', family, amount }: AlgMoveToken): string {
  const turns = Math.abs(amount);
  return `${layer}${family}${turns === 1 ? '' : turns}${amount < 0 ? "'" : ''}`;
}

/** A slice is two face turns where layers are counted by the faces that move. */
export function moveMetric({ kind, amount }: AlgMoveToken, metric: MoveMetric): number {
  if (metric === 'etm') return 1;
  if (kind === 'rotation') return 0;
  const faces = kind === 'slice' && (metric === 'htm' || metric === 'qtm') ? 2 : 1;
  return metric === 'qtm' || metric === 'sqtm' ? faces * Math.abs(amount) : faces;
}

export function stripLineComments(text: string): string {
  return text.replace(/\/\/.*/g, '');
}

function squeezeBlanks(text: string): string {
  return text.replace(/\s+/g, ' ').trim();
}

/**
 * Several moves in square brackets are a trigger or a commutator, which can't be read, and no note. "F2L" and "red" are
 * notes though their letters are moves: only primes tell that moves are written without blanks.
 */
function holdsMoves(bracket: string): boolean {
  const moves = (bracket.match(/[^\s[\]():,]+/g) ?? []).flatMap((word) => {
    const read = parseMoves(word);
    const isMoves = read.junk.length === 0 && (read.moves.length === 1 || word.includes("'"));
    return isMoves ? read.moves : [];
  });
  return moves.length > 1;
}

/** Drops what people write beside the moves: comments, notes in square brackets, regrips and finger tricks. */
function cleanAlgText(text: string): string {
  return squeezeBlanks(
    stripLineComments(text)
      .replace(/\[[^\]]*\]/g, (bracket) => (holdsMoves(bracket) ? bracket : ''))
      .replace(/[=*]/g, '')
      .replace(/[↑↓·]/g, ' ')
      .replace(/(\S)p(?=\s|$)/g, '$1'),
  );
}

function invertMoveText(text: string): string {
  const { moves, junk } = parseMoves(text);
  if (junk.length > 0) throw new Error(`认不出来的记号:${junk.join(' ')}`);
  return moves
    .reverse()
    .map((move) => formatMove({ ...move, amount: -move.amount }))
    .join(' ');
}

/**
 * How many characters all the groups of one text may expand to: tens of thousands of moves, far beyond any solve.
 * Texts come from imported files, where "(R)999999999" must not hang the app.
 */
const EXPANSION_LIMIT = 200_000;

function expandGroups(text: string): string {
  const outerLevels: string[] = [];
  let level = '';
  let room = EXPANSION_LIMIT;
  for (const [piece, digits, prime] of text.matchAll(/\(|\)(\d*)(')?|[^()]+/g)) {
    if (piece === '(') {
      outerLevels.push(level);
      level = '';
    } else if (digits === undefined) {
      level += ` ${piece}`;
    } else {
      const outer = outerLevels.pop();
      if (outer === undefined) throw new Error('多出一个 ")"');
      const count = Number(digits || 1);
      room -= level.length * count;
      if (room < 0) throw new Error('Too many repeated moves');
      const repeated = level.repeat(count);
      level = `${outer} ${prime ? invertMoveText(repeated) : repeated}`;
    }
  }
  if (outerLevels.length > 0) throw new Error('少一个 ")"');
  return squeezeBlanks(level);
}

/** The bare moves of a text, its groups written out. */
export function normalizeAlgText(text: string): string {
  const cleaned = cleanAlgText(text);
  try {
    return expandGroups(cleaned);
  } catch {
    // Groups that can't be expanded still hold moves worth reading; a count that repeats nothing can't be read.
    return squeezeBlanks(cleaned.replace(/[()]/g, ' '));
  }
}

function algMetricCount(text: string | null | undefined, metric: MoveMetric): number {
  if (!text) return 0;
  return parseMoves(normalizeAlgText(text)).moves.reduce((sum, move) => sum + moveMetric(move, metric), 0);
}

export function algQtmCount(text: string | null | undefined): number {
  return algMetricCount(text, 'qtm');
}
