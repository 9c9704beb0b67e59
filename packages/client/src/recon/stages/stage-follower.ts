/**
 * Follows a solve move by move, and knows at which move each stage was first complete.
 *
 * Which face has the cross is certain only when the first two layers stand, so all six are watched. A move costs the
 * same however many came before it: the running timer and the analysis of a stored solve both go this way.
 */
import type { CubeFace } from '../../base/cube-colors.ts';
import { startingFaceMap } from '../../puzzles/cube/face-map.ts';
import { type FaceletCube, faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { remapAlg, remapMove } from '../../puzzles/cube/remap-moves.ts';
import { applyMoveText, detectSolveStage, FACE_ORDER, stageIndex } from '../../puzzles/cube/solve-stages.ts';
import type { SolveMove } from '../../records/timer-records.ts';

/** The move that first completed a stage, and the cube after it. */
export interface StageEnd {
  readonly index: number;
  readonly ts: number;
  readonly cube: FaceletCube;
}

export interface CrossIndexRow {
  readonly face: CubeFace;
  readonly crossIdx: number | undefined;
  readonly f2lIdx: number | undefined;
}

const NEVER = Number.MAX_SAFE_INTEGER;

/** The earliest first two layers, then the earliest cross, then D. */
export function pickCrossFace(rows: readonly CrossIndexRow[]): CubeFace | undefined {
  const begun = rows.filter(({ crossIdx, f2lIdx }) => crossIdx !== undefined || f2lIdx !== undefined);
  return begun.sort(
    (a, b) =>
      (a.f2lIdx ?? NEVER) - (b.f2lIdx ?? NEVER) ||
      (a.crossIdx ?? NEVER) - (b.crossIdx ?? NEVER) ||
      Number(b.face === 'D') - Number(a.face === 'D'),
  )[0]?.face;
}

export class StageFollower {
  private cube: FaceletCube;
  private followed = 0;
  /** Of cross, F2L, OLL and PLL, as far as they have come. A face that is ruled out has no entry. */
  private readonly endsByFace = new Map<CubeFace, StageEnd[]>(FACE_ORDER.map((face) => [face, []]));

  constructor(readonly scramble: string) {
    this.cube = faceletCubeFromScramble(3, scramble);
    if (remapAlg(scramble, startingFaceMap) === undefined) this.ruleOutOtherFaces();
  }

  /** Takes the moves by which the log has grown since it was last given. */
  follow(moves: readonly SolveMove[]): this {
    for (; this.followed < moves.length; this.followed++) {
      const { m, ts } = moves[this.followed]!;
      if (remapMove(m, startingFaceMap) === undefined) this.ruleOutOtherFaces();
      this.cube = applyMoveText(this.cube, m);
      for (const [face, ends] of this.endsByFace) {
        const reached = stageIndex(detectSolveStage(this.cube, face));
        while (ends.length < reached) ends.push({ index: this.followed, ts, cube: this.cube });
      }
    }
    return this;
  }

  rows(): CrossIndexRow[] {
    return FACE_ORDER.map((face) => {
      const [cross, f2l] = this.endsByFace.get(face) ?? [];
      return { face, crossIdx: cross?.index, f2lIdx: f2l?.index };
    });
  }

  /** By what is known so far; no face and no ends before the first cross. */
  progress(): { crossFace: CubeFace | undefined; ends: readonly StageEnd[] } {
    const crossFace = pickCrossFace(this.rows());
    return { crossFace, ends: crossFace ? this.endsByFace.get(crossFace)! : [] };
  }

  /** What can't be rewritten for a cube held another way can only be analysed with its cross on D. */
  private ruleOutOtherFaces(): void {
    for (const [face, ends] of this.endsByFace) if (face !== 'D' && ends.length < 2) this.endsByFace.delete(face);
  }
}
