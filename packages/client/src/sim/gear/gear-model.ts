/** The Gear Cube. Letters name faces as the viewer sees them, so after a rotation they are mapped to the model's own. */
import { Vector3 } from 'three';
import { coreSphere } from '../toolbox/piece-meshes.ts';
import { foldPivotAnims, nearestDirection, type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { type Piece, PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { HALF } from './gear-outlines.ts';
import { buildGearPieces } from './gear-pieces.ts';
import {
  applyGearMove,
  CENTER_PLACES,
  CORNER_PLACES,
  formatGearMove,
  type GearMove,
  type GearTurn,
  gearSolvedState,
  isGearSolved,
  parseGearMoves,
  RING_PLACES,
} from './gear-state.ts';

const SPIN_A_STEP = (5 * Math.PI) / 3;

type PieceKind = 'corner' | 'center' | 'edge' | 'core';

export class GearModel extends PuzzleModel<GearMove> {
  readonly puzzleType = 'gear';
  readonly twister: PuzzleTwister<GearMove> = new PuzzleTwister(this, parseGearMoves);
  state = gearSolvedState();
  private readonly pieces = buildGearPieces();
  /** The mechanism is mostly air: without this, the page would show through it. */
  private readonly filling = coreSphere(0.9 * HALF);
  private isCarved = false;
  private isolated: readonly Piece[] | undefined;

  constructor() {
    super();
    const { corners, centers, rings, core } = this.pieces;
    this.hang([...corners, ...centers, ...rings.flat(), core]);
    this.add(this.filling);
  }

  get complete(): boolean {
    return isGearSolved(this.state);
  }

  cornerSlotOf(id: number): number {
    return this.state.cp.indexOf(id);
  }

  centerSlotOf(id: number): number {
    return this.state.cent.indexOf(id);
  }

  gearSlotOf(ring: number, id: number): number {
    return this.state.ring[ring]!.indexOf(id);
  }

  /** The face by which the viewer names one of the model's own. */
  worldLetterForFace(face: number): number {
    return nearestDirection(CENTER_PLACES, CENTER_PLACES[face]!.clone().applyQuaternion(this.quaternion));
  }

  beginMove(move: GearMove): PivotAnim[] {
    if ('rot' in move) {
      const axis = this.fromWorld(new Vector3().setComponent(move.rot, 1));
      return turnPivots(this.pivots, axis, move.dir === 2 ? Math.PI : (-move.dir * Math.PI) / 2);
    }
    const face = this.remapFace(move.face);
    const normal = CENTER_PLACES[face]!;
    return [
      ...turnPivots(pivotsOf(this.layer(normal, 1)), normal, -move.amt * Math.PI),
      ...turnPivots(pivotsOf([...this.layer(normal, 0), this.pieces.core]), normal, (-move.amt * Math.PI) / 2),
      ...this.pieces.rings[face % 3]!.flatMap(({ group, axis }) => turnPivots([group], axis, move.amt * SPIN_A_STEP)),
    ];
  }

  setCarve(isCarved: boolean): void {
    this.isCarved = isCarved;
    this.showWanted();
  }

  /** Shows only the pieces of a kind, or one of them; without a kind, all again. Gears count ring by ring. */
  setIsolate(kind?: PieceKind, index?: number): void {
    const { corners, centers, rings, core } = this.pieces;
    // The centres together keep the core that they are mounted on.
    const ofKind = kind && { corner: corners, center: [...centers, core], edge: rings.flat(), core: [core] }[kind];
    this.isolated = index === undefined || kind === 'core' ? ofKind : ofKind?.slice(index, index + 1);
    this.showWanted();
  }

  override reset(): void {
    this.state = gearSolvedState();
    this.quaternion.identity();
    for (const { group } of this.pieces.rings.flat()) group.quaternion.identity();
    super.reset();
  }

  protected moveToString = formatGearMove;

  protected override land(anims: readonly PivotAnim[], move: GearMove): void {
    if ('rot' in move) foldPivotAnims(anims, this);
    else super.land(anims, move);
  }

  protected override advanceState({ face, amt }: GearTurn): void {
    this.state = applyGearMove(this.state, { face: this.remapFace(face), amt });
  }

  private showWanted(): void {
    const shown = this.isolated ? pivotsOf(this.isolated) : this.pivots;
    const cutAway = this.isCarved ? pivotsOf(this.layer(CENTER_PLACES[0]!, 1)) : [];
    for (const pivot of this.pivots) pivot.visible = shown.includes(pivot) && !cutAway.includes(pivot);
    this.filling.visible = !this.isCarved && !this.isolated;
    this.dirty = true;
  }

  /** The pieces that are now at this height along a face's normal: 1 for the face's own, 0 for the middle layer. */
  private layer(normal: Vector3, height: number): Piece[] {
    const among = (pieces: readonly Piece[], slots: readonly number[], places: readonly Vector3[]) =>
      slots.filter((_, slot) => places[slot]!.dot(normal) === height).map((id) => pieces[id]!);
    const { corners, centers, rings } = this.pieces;
    return [
      ...among(corners, this.state.cp, CORNER_PLACES),
      ...among(centers, this.state.cent, CENTER_PLACES),
      ...rings.flatMap((gears, ring) => among(gears, this.state.ring[ring]!, RING_PLACES[ring]!)),
    ];
  }

  private remapFace(face: number): number {
    return nearestDirection(CENTER_PLACES, this.fromWorld(CENTER_PLACES[face]!));
  }

  private fromWorld(direction: Vector3): Vector3 {
    return direction.clone().applyQuaternion(this.quaternion.clone().invert());
  }
}
