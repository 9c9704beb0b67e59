/**
 * The Pyraminx Duo: four corners that twist and carry the four centres along. Face k lies opposite corner k.
 *
 * With 324 states in all, the scrambler simply lists them and draws one. The order of that list decides which text
 * a seed gives, on every device: it must not change.
 */

export interface DuoState {
  /** The twist of each corner, 0 to 2. */
  corners: number[];
  /** The centre now on each face. */
  centers: number[];
}

export interface DuoTurn {
  corner: number;
  /** -1 is the plain turn, +1 the prime. */
  dir: -1 | 1;
}

export const DUO_CORNERS = Object.freeze(['U', 'L', 'R', 'B'] as const);

/** Each corner's direction from the middle of the puzzle. */
export const DUO_CORNER_VECTORS: readonly (readonly [number, number, number])[] = Object.freeze([
  [1, 1, 1],
  [1, -1, -1],
  [-1, 1, -1],
  [-1, -1, 1],
]);

/** The three faces that touch each corner. */
export const DUO_CORNER_FACES: readonly (readonly [number, number, number])[] = Object.freeze([
  [1, 3, 2],
  [0, 2, 3],
  [0, 3, 1],
  [0, 1, 2],
]);

/** For each corner, the face to which its plain turn carries each face. */
export const DUO_CENTER_CYCLES: readonly (readonly number[])[] = Object.freeze([
  [0, 3, 1, 2],
  [2, 1, 3, 0],
  [3, 0, 2, 1],
  [1, 2, 0, 3],
]);

export function parseDuoAlg(text: string): DuoTurn[] {
  return Array.from(text.matchAll(/\S+/g), ([piece]) => {
    if (!/^[ULRB]'?$/.test(piece)) throw new Error(`Invalid Pyraminx Duo move: ${piece}`);
    return { corner: DUO_CORNERS.findIndex((letter) => piece.startsWith(letter)), dir: piece.endsWith("'") ? 1 : -1 };
  });
}

export function formatDuoMove({ corner, dir }: DuoTurn): string {
  return `${DUO_CORNERS[corner]}${dir === 1 ? "'" : ''}`;
}

export function formatDuoMoves(turns: readonly DuoTurn[]): string {
  return turns.map(formatDuoMove).join(' ');
}

export function duoSolvedState(): DuoState {
  return { corners: [0, 0, 0, 0], centers: [0, 1, 2, 3] };
}

/** Where some plain turns of a corner carry a face. */
function faceAfter(face: number, corner: number, turns: number): number {
  return turns === 0 ? face : faceAfter(DUO_CENTER_CYCLES[corner]?.[face] as number, corner, turns - 1);
}

export function applyDuoTurn(state: DuoState, { corner, dir }: DuoTurn): DuoState {
  if (!Number.isInteger(corner) || corner < 0 || corner > 3 || (dir !== -1 && dir !== 1)) {
    throw new Error('Invalid Pyraminx Duo turn');
  }
  const turns = dir === -1 ? 1 : 2;
  return {
    corners: state.corners.map((twist, index) => (index === corner ? (twist + turns) % 3 : twist)),
    centers: state.centers.map((_, face) => state.centers[faceAfter(face, corner, 3 - turns)] as number),
  };
}

export function duoStateFromAlg(text: string): DuoState {
  return parseDuoAlg(text).reduce(applyDuoTurn, duoSolvedState());
}

export function isDuoSolved({ corners, centers }: DuoState): boolean {
  return corners.every((twist) => twist === 0) && centers.every((center, face) => center === face);
}

/** The colour, as a face id, of a corner's sticker on a face; without a corner, of the face's centre. */
export function duoStickerColor(state: DuoState, face: number, corner?: number | null): number {
  if (corner === undefined || corner === null) return state.centers[face] as number;
  if (corner === face) throw new Error('A corner has no sticker on its opposite face');
  return faceAfter(face, corner, (3 - (state.corners[corner] as number)) % 3);
}

function duoStateKey({ corners, centers }: DuoState): number {
  const asNumber = (digits: number[], base: number) => digits.reduceRight((value, digit) => value * base + digit, 0);
  return asNumber(centers, 4) * 81 + asNumber(corners, 3);
}

interface DuoNode {
  state: DuoState;
  /** The node this one was first reached from; -1 for the solved state. */
  parent: number;
  move: DuoTurn | null;
  distance: number;
}

interface DuoStateGraph {
  nodes: DuoNode[];
  byKey: Map<number, number>;
  /** The nodes far enough from solved to be a scramble. */
  candidates: number[];
}

function walkDuoStates(): DuoStateGraph {
  const solved = duoSolvedState();
  const nodes: DuoNode[] = [{ state: solved, parent: -1, move: null, distance: 0 }];
  const byKey = new Map([[duoStateKey(solved), 0]]);
  const candidates: number[] = [];
  const moves = parseDuoAlg("U U' L L' R R' B B'");
  for (const [parent, from] of nodes.entries()) {
    for (const move of moves) {
      const state = applyDuoTurn(from.state, move);
      const key = duoStateKey(state);
      if (byKey.has(key)) continue;
      const distance = from.distance + 1;
      byKey.set(key, nodes.length);
      if (distance >= 2) candidates.push(nodes.length);
      nodes.push({ state, parent, move, distance });
    }
  }
  return { nodes, byKey, candidates };
}

let graph: DuoStateGraph | undefined;

export function duoStateGraph(): DuoStateGraph {
  graph ??= walkDuoStates();
  return graph;
}

/** A shortest way from solved to a node. */
function duoPathTo(index: number): DuoTurn[] {
  const node = duoStateGraph().nodes[index];
  return node?.move ? [...duoPathTo(node.parent), node.move] : [];
}

/** Every state two or more turns from solved is equally likely. */
export function generatePyraminxDuoScramble(random: () => number = Math.random): string {
  const draw = random();
  if (!Number.isFinite(draw) || draw < 0 || draw >= 1) {
    throw new Error('Pyraminx Duo RNG must return a number in [0, 1)');
  }
  const { candidates } = duoStateGraph();
  return formatDuoMoves(duoPathTo(candidates[Math.floor(draw * candidates.length)] as number));
}
