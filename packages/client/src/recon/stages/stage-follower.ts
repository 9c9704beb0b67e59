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
import type { MoveRecord } from '../../records/timer-records.ts';
import { sensedScramble } from '../sensed-scramble.ts';

/** The move that first completed a stage, and the cube after it; -1 for a stage that the scramble left complete. */
export interface StageEnd {
  readonly index: number;
  readonly ts: number;
  readonly cube: FaceletCube;
}

export interface CrossIndexRow {
  readonly face: CubeFace;
  readonly crossIdx: number | undefined;
  /** None where the first two layers stand only because the cube is within a turn of solved. */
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

/** A turn before its end, every solve has two layers standing under that turn, wherever its cross was. */
function isWithinTurnOfSolved(cube: FaceletCube, crossFace: CubeFace): boolean {
  const top = FACE_ORDER[FACE_ORDER.indexOf(crossFace) ^ 1]!;
  return ['', top, `${top}2`, `${top}'`].some((turn) => detectSolveStage(applyMoveText(cube, turn)) === 'pll');
}

export class StageFollower {
  private cube: FaceletCube;
  private followed = 0;
  /** Of cross, F2L, OLL and PLL, as far as they have come. A face that is ruled out has no entry. */
  private readonly endsByFace = new Map<CubeFace, StageEnd[]>(FACE_ORDER.map((face) => [face, []]));
  private readonly facesWithTellingF2l = new Set<CubeFace>();

  constructor(readonly scramble: string) {
    const sensed = sensedScramble(scramble);
    this.cube = faceletCubeFromScramble(3, sensed);
    if (remapAlg(sensed, startingFaceMap) === undefined) this.ruleOutOtherFaces();
    // A trainer's scramble leaves stages complete. One that leaves all of them is no scramble, and tells nothing.
    if (detectSolveStage(this.cube) !== 'pll') this.noteEnds(-1, 0);
  }

  /** Takes the moves by which the log has grown since it was last given. */
  follow(moves: readonly MoveRecord[]): this {
    for (; this.followed < moves.length; this.followed++) {
      const { m, ts } = moves[this.followed]!;
      if (remapMove(m, startingFaceMap) === undefined) this.ruleOutOtherFaces();
      this.cube = applyMoveText(this.cube, m);
      this.noteEnds(this.followed, ts);
    }
    return this;
  }

  rows(): CrossIndexRow[] {
    return FACE_ORDER.map((face) => {
      const [cross, f2l] = this.endsByFace.get(face) ?? [];
      return { face, crossIdx: cross?.index, f2lIdx: this.facesWithTellingF2l.has(face) ? f2l?.index : undefined };
    });
  }

  /** By what is known so far; no face and no ends before the first cross. */
  progress(): { crossFace: CubeFace | undefined; ends: readonly StageEnd[] } {
    const crossFace = pickCrossFace(this.rows());
    return { crossFace, ends: crossFace ? this.endsByFace.get(crossFace)! : [] };
  }

  private noteEnds(index: number, ts: number): void {
    const { cube } = this;
    for (const [face, ends] of this.endsByFace) {
      const reached = stageIndex(detectSolveStage(cube, face));
      if (ends.length < 2 && reached >= 2 && !isWithinTurnOfSolved(cube, face)) this.facesWithTellingF2l.add(face);
      while (ends.length < reached) ends.push({ index, ts, cube });
    }
  }

  /** What can't be rewritten for a cube held another way can only be analysed with its cross on D. */
  private ruleOutOtherFaces(): void {
    for (const [face, ends] of this.endsByFace) if (face !== 'D' && ends.length < 2) this.endsByFace.delete(face);
  }
}
