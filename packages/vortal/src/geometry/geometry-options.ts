/** What steers the building of a puzzle from its description: its moves, its orbits and its drawing. */
import type { FeatureKind } from './puzzle-description.ts';

/** x to the right, y up, z towards the viewer. */
export type DisplayDirection = readonly [x: number, y: number, z: number];
type PointedFeature = readonly [name: string, direction: DisplayDirection];
/** The first feature points exactly along its direction, the second as nearly as that allows. */
export type PuzzleOrientation = readonly [PointedFeature, PointedFeature];

export type PartialGeometryOptions = {
  [Name in keyof PuzzleGeometryOptions]?: PuzzleGeometryOptions[Name] | undefined;
};

export class PuzzleGeometryOptions {
  /** Above 0 the building is logged; above 1 with all names. */
  readonly verbosity: number = 0;
  /** The middle slice of an axis is a move too. */
  readonly allMoves: boolean = false;
  /** Moves are blocks from the nearer end, not single slices. */
  readonly outerBlockMoves: boolean = false;
  /** Where a vertex faces a face, moves are counted from the vertex. Not with `allMoves`. */
  readonly vertexMoves: boolean = false;
  /** Every axis of the solid, cut or not, gets a rotation of the whole puzzle. */
  readonly addRotations: boolean = false;
  /** Only these moves, under these names. */
  readonly moveList: readonly string[] | undefined;
  /** No piece is told apart by its twist. */
  readonly fixedOrientation: boolean = false;
  /** The first piece of this kind never moves. */
  readonly fixedPieceType: FeatureKind | undefined;
  /** The piece in the middle of a face has a twist. */
  readonly orientCenters: boolean = false;
  readonly includeCornerOrbits: boolean = true;
  readonly includeCenterOrbits: boolean = true;
  readonly includeEdgeOrbits: boolean = true;
  readonly excludeOrbits: readonly string[] = [];
  readonly optimizeOrbits: boolean = false;
  readonly grayCorners: boolean = false;
  readonly grayCenters: boolean = false;
  readonly grayEdges: boolean = false;
  readonly puzzleOrientation: PuzzleOrientation | undefined;
  /** By the number of faces. */
  readonly puzzleOrientations: Readonly<Record<number, PuzzleOrientation>> | undefined;
  /** When not 0, a scrambled state stands in for the solved one. */
  readonly scrambleAmount: number = 0;

  constructor(options: PartialGeometryOptions = {}) {
    Object.assign(this, Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined)));
  }
}
