/**
 * The connected cube as moves from the solved cube, because the 3D view turns faces and cannot jump to a state. A state
 * that the moves do not explain is handed to a solver.
 */

import { type CubieState, SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { faceletsToCubie, validateFacelets } from '../../puzzles/cube/facelet-cubies.ts';
import { invertAlgText } from '../../puzzles/notation/invert-alg-text.ts';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { applyFaceletMove, faceletTokenForMove } from '../../puzzles/steps/facelet-moves.ts';

export interface LiveCubeSnapshot {
  readonly moves: readonly string[];
  /** The moves are known to lead to the cube's state. */
  readonly algAnchored: boolean;
}

/** Answers with a scramble that leads to the state. */
type SolveState = (state: CubieState) => Promise<string>;

const UNANCHORED: LiveCubeSnapshot = { moves: [], algAnchored: false };
const tokensOf = (text: string): string[] => text.match(/\S+/g) ?? [];

/** Nothing if one of them is not a turn of one face. */
export function applyFaceletMoves(facelets: FaceletString, moves: readonly string[]): FaceletString | undefined {
  let turned = facelets;
  for (const move of moves) {
    const token = faceletTokenForMove(move);
    if (!token) return undefined;
    turned = applyFaceletMove(turned, token);
  }
  return turned;
}

export async function solveFaceletsToMoves(text: string, solve: SolveState): Promise<string[] | undefined> {
  const facelets = text.toUpperCase();
  if (validateFacelets(facelets) !== undefined) return undefined;
  if (facelets === SOLVED_FACELETS) return [];
  try {
    const moves = tokensOf(await solve(faceletsToCubie(facelets)));
    return applyFaceletMoves(SOLVED_FACELETS, moves) === facelets ? moves : undefined;
  } catch {
    return undefined; // the view keeps what it shows
  }
}

/** The cube's own moves for a view that draws it turned by `orientation`. */
export function movesInDisplayOrientation(moves: readonly string[], orientation: string): readonly string[] {
  const turned = orientation ? rewriteRotationFree(`${invertAlgText(orientation)} ${moves.join(' ')}`) : undefined;
  return turned === undefined ? moves : tokensOf(`${orientation} ${turned}`);
}

export class LiveCubeState {
  private connection: string | undefined;
  private revision = 0;
  private facelets: FaceletString | undefined;
  /** Made while the solver works. */
  private pendingMoves: string[] = [];
  private snapshot = UNANCHORED;

  constructor(private readonly options: { solve: SolveState; onChange(snapshot: LiveCubeSnapshot): void }) {}

  getSnapshot = (): LiveCubeSnapshot => this.snapshot;

  setConnection(connection: string | undefined): void {
    if (connection === this.connection) return;
    this.connection = connection;
    this.startFrom(undefined);
  }

  move(token: string): void {
    if (!this.facelets) return;
    this.facelets = applyFaceletMoves(this.facelets, [token]);
    if (!this.facelets || this.facelets === SOLVED_FACELETS) this.startFrom(this.facelets);
    else if (this.snapshot.algAnchored) this.publish({ moves: [...this.snapshot.moves, token], algAnchored: true });
    else this.pendingMoves.push(token);
  }

  observeFacelets(text: string | undefined): void {
    const facelets = text?.toUpperCase() || undefined;
    if (this.connection === undefined || facelets === this.facelets) return;
    this.startFrom(facelets && validateFacelets(facelets) === undefined ? facelets : undefined);
    if (this.facelets && !this.snapshot.algAnchored) void this.anchor(this.facelets);
  }

  private startFrom(facelets: FaceletString | undefined): void {
    this.revision++;
    this.facelets = facelets;
    this.pendingMoves = [];
    this.publish(facelets === SOLVED_FACELETS ? { moves: [], algAnchored: true } : UNANCHORED);
  }

  private async anchor(facelets: FaceletString): Promise<void> {
    const { revision } = this;
    const moves = await solveFaceletsToMoves(facelets, this.options.solve);
    if (!moves || revision !== this.revision) return;
    this.publish({ moves: [...moves, ...this.pendingMoves.splice(0)], algAnchored: true });
  }

  private publish(snapshot: LiveCubeSnapshot): void {
    this.snapshot = snapshot;
    this.options.onChange(snapshot);
  }
}
