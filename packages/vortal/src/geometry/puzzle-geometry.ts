/**
 * Twisty puzzles generated from a description: a regular solid and the planes that cut it.
 *
 * A puzzle grows in layers, each a class that knows only those below it: `Solid` has named faces, `CutSolid` stickers
 * and axes, `PiecedSolid` pieces and orbits. `PuzzleGeometry` adds the moves, and is the one door to the definitions,
 * pictures and texts that the modules beside it make. Build it with the two functions at the end of this file.
 */
import type { KPuzzleDefinition, KTransformationData } from '../model/puzzle-definition.ts';
import type { Move } from '../notation/alg.ts';
import { featureDirection, initialRotation, orientationRotation, toDisplay } from './display-orientation.ts';
import {
  type Edge2d,
  type FaceProjection,
  frontAndBackMapping,
  type Mapping2d,
  netMapping,
  project2d,
} from './flat-net.ts';
import type { DisplayDirection, PartialGeometryOptions, PuzzleOrientation } from './geometry-options.ts';
import { gapText, logCanonicalCounts, mathematicaText } from './group-texts.ts';
import { type ParsedMove, parseMove, type SliceRange, stringToBlockMove } from './move-names.ts';
import { type AxisMove, movesOfAxis, orbitsDefOf } from './move-sets.ts';
import { getPuzzleDescriptionString } from './named-puzzles.ts';
import { netSvg } from './net-svg.ts';
import type { OrbitsTransformation } from './orbit-list.ts';
import type { OrbitsDef } from './orbits-def.ts';
import { Perm } from './perm.ts';
import { PiecedSolid } from './pieced-solid.ts';
import { type PuzzleDescription, parsePuzzleDescription } from './puzzle-description.ts';
import { epsilon, type Quat } from './quat.ts';
import { schreierSims } from './schreier-sims.ts';
import { type AxisCycles, cyclesOfAxis, orientCenters, turnOfSlices } from './slice-cycles.ts';
import { type Options3d, type StickerData3d, stickerData3d } from './sticker-data-3d.ts';

export interface GeneratedDefinition extends KPuzzleDefinition {
  /** A running number, for the caller to replace. */
  name: string;
  readonly experimentalPuzzleDescription: PuzzleDescription;
}

export class PuzzleGeometry extends PiecedSolid {
  /** By axis. */
  cmovesBySlice: readonly AxisCycles[] = [];
  /** The moves of the option `moveList`. */
  parsedMoveList: readonly ParsedMove[] | undefined;

  /** The last step of building, after `allstickers`; from here on nothing changes. */
  genperms(): void {
    if (this.faceListHash.size === 0) return;
    if (this.options.orientCenters) orientCenters(this);
    this.cmovesBySlice = this.movePlaneSets.map((_, axis) => cyclesOfAxis(this, axis));
    this.parsedMoveList = this.options.moveList?.map((text) => this.parsemove(text));
    this.faceListHash.clear();
    this.faceCenterMass = [];
  }

  // Moves

  getmovesets(axis: number): AxisMove[] {
    return movesOfAxis(this, axis);
  }

  stringToBlockMove(text: string): Move {
    return stringToBlockMove(text);
  }

  /** Reads a move in the puzzle's own notation. */
  parseMove(move: Move): ParsedMove {
    return parseMove(this, move);
  }

  /** The same, keeping the move's text. */
  parsemove(move: Move | string): ParsedMove {
    const text = String(move);
    const [, ...parsed] = this.parseMove(stringToBlockMove(text));
    return [text, ...parsed];
  }

  /** The move in the internal notation, its grip spelled as the axes spell it. */
  unswizzle(move: Move): Move | null {
    const internal = this.notationMapper.notationToInternal(move);
    return internal?.modified({ family: this.swizzler.unswizzle(internal.family) }) ?? null;
  }

  getMoveFromBits(
    range: SliceRange,
    amount: number,
    inverted: boolean,
    slices: AxisCycles,
    includedOrbits: readonly boolean[] | undefined,
    order: number,
  ): OrbitsTransformation {
    return turnOfSlices(this, range, inverted, slices, includedOrbits, order).mulScalar(amount);
  }

  // Definitions

  /** With `includeAll` every orbit is there and every piece distinct; without, what moves and can be told apart. */
  getOrbitsDef(includeAll: boolean, includeMoves = true): OrbitsDef {
    return orbitsDefOf(this, includeAll, includeMoves);
  }

  getKPuzzleDefinition(includeAll = true, includeMoves = true): GeneratedDefinition {
    const definition = this.getOrbitsDef(includeAll, includeMoves).toKPuzzleDefinition(includeMoves);
    return { ...definition, experimentalPuzzleDescription: this.puzzleDescription };
  }

  // Pictures

  /** For each sticker, the face it lies on. */
  getsolved(): Perm {
    return new Perm(this.faces.map((_, sticker) => this.getfaceindex(sticker)));
  }

  project2d(face: number, edge: number, target: Edge2d): FaceProjection {
    return project2d(this, face, edge, target);
  }

  generate2dmapping(width = 800, height = 500, margin = 10, threed = false, shrink = 0.92): Mapping2d {
    this.genperms();
    const frame = { width, height, margin };
    return threed ? frontAndBackMapping(this, frame) : netMapping(this, frame, shrink);
  }

  generatesvg(width = 800, height = 500, margin = 10, threed = false): string {
    return netSvg(this, this.generate2dmapping(width, height, margin, threed), width, height);
  }

  get3d(options: Options3d = {}): StickerData3d {
    return stickerData3d(this, options);
  }

  getInitial3DRotation(): Quat {
    return initialRotation(this);
  }

  getOrientationRotation(orientation: PuzzleOrientation): Quat {
    return orientationRotation(this, orientation);
  }

  /** Where a feature points on the display; never straight up or down, where a camera would lose its bearings. */
  getGeoNormal(name: string): DisplayDirection | undefined {
    const direction = featureDirection(this, name);
    if (!direction) return undefined;
    const [x, y, z] = toDisplay(direction.rotatepoint(this.getInitial3DRotation()));
    return Math.abs(x) < epsilon && Math.abs(z) < epsilon ? [0, y, 1e-6] : [x, y, z];
  }

  // The puzzle's group, for study outside the app

  writegap(): string {
    return this.header('# ') + gapText(this.getOrbitsDef(false));
  }

  writemathematica(): string {
    return `(* ${this.header('').trim()} *)\n${mathematicaText(this.getOrbitsDef(false))}`;
  }

  writeksolve(name = 'PuzzleGeometryPuzzle'): string {
    return this.header('# ') + this.getOrbitsDef(false).toKsolve(name, this.notationMapper).join('\n');
  }

  showcanon(log: (line: string) => void): void {
    logCanonicalCounts(this.getOrbitsDef(false), log);
  }

  writeSchreierSims(log: (line: string) => void): void {
    const size = this.getOrbitsDef(false).reassemblySize();
    log(`Reassembly size is ${size}`);
    log(`Ratio is ${size / schreierSims(this.getMovesAsPerms(), log)}`);
  }

  getScramble(amount = 0): KTransformationData {
    const def = this.getOrbitsDef(false);
    return def.toKTransformationData(def.getScrambleTransformation(amount));
  }

  getMovesAsPerms(): Perm[] {
    return this.getOrbitsDef(false).moveops.map((move) => move.toPerm());
  }
}

export function getPuzzleGeometryByDesc(text: string, options: PartialGeometryOptions = {}): PuzzleGeometry {
  const description = parsePuzzleDescription(text);
  if (!description) throw new Error('Could not parse the puzzle description');
  const geometry = new PuzzleGeometry(description, { ...options, allMoves: options.allMoves ?? true });
  geometry.allstickers();
  geometry.genperms();
  return geometry;
}

export function getPuzzleGeometryByName(name: string, options: PartialGeometryOptions = {}): PuzzleGeometry {
  const description = getPuzzleDescriptionString(name);
  if (description === undefined) throw new Error(`Unknown puzzle name: ${name}`);
  return getPuzzleGeometryByDesc(description, options);
}
