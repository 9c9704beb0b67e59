/**
 * The folding-panel puzzles can be folded along one route only, so a state is a step on that route and a move is a
 * fold onwards (F) or back (F'). The route is practised from either end.
 */

/** Eight tiles, or twelve. */
export type MagicKind = 'magic' | 'mmagic';
export type MagicDirection = 'Forward' | 'Backward';
export type MagicToken = { kind: 'fold'; dir: 1 | -1 } | { kind: 'setup'; direction: MagicDirection };

function readToken(word: string, kind: MagicKind): MagicToken {
  const fold = /^f(['’′])?$/i.exec(word);
  if (fold) return { kind: 'fold', dir: fold[1] ? -1 : 1 };
  const setup = /^(m\s+)?(?:(forward)|backward)$/i.exec(word);
  if (!setup || (setup[1] && kind !== 'mmagic')) throw new Error(`Invalid ${kind} notation: ${word}`);
  return { kind: 'setup', direction: setup[2] ? 'Forward' : 'Backward' };
}

export const parseMagicNotation = (text: string, kind: MagicKind): MagicToken[] =>
  (text.match(/m\s+(?:forward|backward)(?!\S)|\S+/gi) ?? []).map((word) => readToken(word, kind));

export function formatMagicToken(token: MagicToken): string {
  if (token.kind === 'setup') return token.direction;
  return token.dir === 1 ? 'F' : "F'";
}

/** What a scramble of these puzzles says: from which end to start. */
export function parseMagicDirection(text: string, kind: MagicKind): MagicDirection {
  const [token, ...others] = parseMagicNotation(text, kind);
  if (!token) return 'Forward';
  if (token.kind !== 'setup' || others.length > 0) throw new Error(`Invalid ${kind} practice direction`);
  return token.direction;
}
