/**
 * Puzzles, what moves do to them, and their states.
 *
 * A `KPuzzle` reads moves and algs for one puzzle definition, a `KTransformation` is what such a sequence does, and a
 * `KPattern` is a state of the puzzle. Transformations and patterns are values: every operation gives a new one.
 */
import { Alg, Move } from '../notation/alg.ts';
import { algToTransformationTraversal, moveToTransformationData } from './alg-to-transformation.ts';
import type {
  KOrbitDefinition,
  KPatternData,
  KPuzzleDefinition,
  KTransformationData,
  SolvedOptions,
} from './puzzle-definition.ts';
import {
  applyTransformationToPatternData,
  combineTransformationData,
  identityTransformationData,
  invertTransformationData,
  isPatternDataIdentical,
  isTransformationDataIdentical,
  repeatTransformationData,
  transformationRepetitionOrder,
} from './transformation-data.ts';

/** Finds moves for puzzles whose notation is not that of their definition. */
export interface MoveMapper {
  /**
   * Null or undefined means that the move is unknown, which `KPuzzle` turns into an error.
   */
  lookupMove(move: Move): KTransformationData | null | undefined;
}

/** Whatever can be done to a puzzle; a text is read as an alg. */
export type TransformationSource = string | Alg | Move | KTransformation;

export class KPuzzle {
  readonly definition: KPuzzleDefinition;
  /**
   * When present, it answers for all moves, and the definition's own moves are not tried as a
   * fallback.
   */
  readonly experimentalPGNotation: MoveMapper | undefined;
  /**
   * Keyed by the move's text. The same data object goes into every transformation made for that
   * text, so it must not be changed in place.
   */
  readonly #moves = new Map<string, KTransformationData>();
  #orbits: Map<string, KOrbitDefinition> | undefined;
  /**
   * Kept after the first question, so a `defaultPattern` replaced later no longer affects the
   * answer. Pieces have to be marked as interchangeable before anyone asks.
   */
  #hasUniquePieces: boolean | undefined;

  constructor(definition: KPuzzleDefinition, options: { experimentalPGNotation?: MoveMapper | undefined } = {}) {
    this.definition = definition;
    this.experimentalPGNotation = options.experimentalPGNotation;
  }

  name(): string {
    return this.definition.name;
  }

  lookupOrbitDefinition(orbitName: string): KOrbitDefinition | undefined {
    // Built on the first lookup. A `Map` also answers undefined for names that a plain object
    // would inherit.
    this.#orbits ??= new Map(this.definition.orbits.map((orbit) => [orbit.orbitName, orbit]));
    return this.#orbits.get(orbitName);
  }

  identityTransformation(): KTransformation {
    return KTransformation.experimentalConstructIdentity(this);
  }

  moveToTransformation(source: Move | string): KTransformation {
    const move = typeof source === 'string' ? new Move(source) : source;
    const text = move.toString();
    let data = this.#moves.get(text);
    // A failed lookup throws before anything is stored, so an unknown move is looked up afresh
    // each time.
    if (!data) {
      data = this.#lookUp(move);
      this.#moves.set(text, data);
    }
    return new KTransformation(this, data);
  }

  #lookUp(move: Move): KTransformationData {
    if (!this.experimentalPGNotation) return moveToTransformationData(this, move);
    const data = this.experimentalPGNotation.lookupMove(move);
    if (!data) throw new Error(`could not map to internal move: ${move}`);
    return data;
  }

  algToTransformation(source: Alg | string): KTransformation {
    return algToTransformationTraversal(typeof source === 'string' ? new Alg(source) : source, this);
  }

  toTransformation(source: TransformationSource): KTransformation {
    // A text is read as an alg even when it holds one move. A `KTransformation` passes through
    // unchanged, whichever puzzle it belongs to; the comparison of puzzles happens in
    // `KTransformation.applyTransformation`.
    if (typeof source === 'string' || source instanceof Alg) return this.algToTransformation(source);
    return source instanceof Move ? this.moveToTransformation(source) : source;
  }

  defaultPattern(): KPattern {
    // Read from the definition at each call, so patterns made after a loader replaces
    // `defaultPattern` start from the new one. The data is shared, not copied.
    return new KPattern(this, this.definition.defaultPattern);
  }

  /** Whether no two pieces of the solved puzzle are interchangeable, so that a pattern tells what was done. */
  canConvertDefaultPatternToUniqueTransformation(): boolean {
    // A repeated piece number shrinks the set: pieces [0, 0, 1] with `numPieces` 3 give size 2,
    // and one such orbit makes the whole answer false.
    this.#hasUniquePieces ??= this.definition.orbits.every(
      ({ orbitName, numPieces }) => new Set(this.definition.defaultPattern[orbitName]!.pieces).size === numPieces,
    );
    return this.#hasUniquePieces;
  }
}

export class KTransformation {
  readonly kpuzzle: KPuzzle;
  readonly transformationData: KTransformationData;
  /** Not known until somebody asks. */
  #isIdentity: boolean | undefined;

  constructor(kpuzzle: KPuzzle, transformationData: KTransformationData) {
    this.kpuzzle = kpuzzle;
    this.transformationData = transformationData;
  }

  static experimentalConstructIdentity(kpuzzle: KPuzzle): KTransformation {
    const identity = new KTransformation(kpuzzle, identityTransformationData(kpuzzle.definition));
    // Known by construction, so `isIdentityTransformation` need not compare, and
    // `applyTransformation` can take its shortcuts.
    identity.#isIdentity = true;
    return identity;
  }

  /**
   * `JSON.stringify` calls this. The puzzle is written by name alone, so whoever reads the text
   * back has to supply the `KPuzzle`.
   */
  toJSON(): { experimentalPuzzleName: string; transformationData: KTransformationData } {
    return { experimentalPuzzleName: this.kpuzzle.name(), transformationData: this.transformationData };
  }

  invert(): KTransformation {
    return new KTransformation(this.kpuzzle, invertTransformationData(this.kpuzzle, this.transformationData));
  }

  isIdentityTransformation(): boolean {
    // The first call compares with a fresh identity and stores the result, false included, since
    // `??=` only fills in undefined. That is sound because the data is never replaced.
    this.#isIdentity ??= this.isIdentical(this.kpuzzle.identityTransformation());
    return this.#isIdentity;
  }

  isIdentical(other: KTransformation): boolean {
    return isTransformationDataIdentical(this.kpuzzle, this.transformationData, other.transformationData);
  }

  apply(source: TransformationSource): KTransformation {
    return this.applyTransformation(this.kpuzzle.toTransformation(source));
  }

  /** This transformation, then the other. */
  applyTransformation(other: KTransformation): KTransformation {
    const { kpuzzle } = this;
    // Puzzles are compared as objects: two `KPuzzle` instances built from one definition still
    // count as different.
    if (kpuzzle !== other.kpuzzle) {
      throw new Error(
        `Tried to apply a transformation for a KPuzzle (${other.kpuzzle.name()}) to a different KPuzzle (${kpuzzle.name()}).`,
      );
    }
    // Uses the flag only if it is already known. An undefined flag falls through to combining,
    // which gives the same result without first paying for a comparison. The shortcuts wrap the
    // other operand's data in a new object rather than copying it.
    if (this.#isIdentity) return new KTransformation(kpuzzle, other.transformationData);
    if (other.#isIdentity) return new KTransformation(kpuzzle, this.transformationData);
    const data = combineTransformationData(kpuzzle.definition, this.transformationData, other.transformationData);
    return new KTransformation(kpuzzle, data);
  }

  applyMove(move: Move | string): KTransformation {
    return this.applyTransformation(this.kpuzzle.moveToTransformation(move));
  }

  applyAlg(alg: Alg | string): KTransformation {
    return this.applyTransformation(this.kpuzzle.algToTransformation(alg));
  }

  toKPattern(): KPattern {
    return KPattern.fromTransformation(this);
  }

  repetitionOrder(): number {
    return transformationRepetitionOrder(this.kpuzzle.definition, this);
  }

  /**
   * A negative amount repeats the inverse: -3 equals the inverse applied three times.
   */
  selfMultiply(amount: number): KTransformation {
    return new KTransformation(this.kpuzzle, repeatTransformationData(this.kpuzzle, this.transformationData, amount));
  }
}

export class KPattern {
  readonly kpuzzle: KPuzzle;
  readonly patternData: KPatternData;

  constructor(kpuzzle: KPuzzle, patternData: KPatternData) {
    this.kpuzzle = kpuzzle;
    this.patternData = patternData;
  }

  /**
   * A pattern reached this way is the definition's solved pattern with the transformation applied,
   * so it depends on the `defaultPattern` in force at the time of the call.
   */
  static fromTransformation({ kpuzzle, transformationData }: KTransformation): KPattern {
    const { definition } = kpuzzle;
    return new KPattern(
      kpuzzle,
      applyTransformationToPatternData(definition, definition.defaultPattern, transformationData),
    );
  }

  toJSON(): { experimentalPuzzleName: string; patternData: KPatternData } {
    return { experimentalPuzzleName: this.kpuzzle.name(), patternData: this.patternData };
  }

  apply(source: TransformationSource): KPattern {
    return this.applyTransformation(this.kpuzzle.toTransformation(source));
  }

  applyTransformation(transformation: KTransformation): KPattern {
    const { kpuzzle, patternData } = this;
    // Unlike `KTransformation.applyTransformation`, this asks the question outright. The answer is
    // stored on the transformation, so applying the same object to many patterns compares only
    // once.
    if (transformation.isIdentityTransformation()) return new KPattern(kpuzzle, patternData);
    return new KPattern(
      kpuzzle,
      applyTransformationToPatternData(kpuzzle.definition, patternData, transformation.transformationData),
    );
  }

  applyMove(move: Move | string): KPattern {
    return this.applyTransformation(this.kpuzzle.moveToTransformation(move));
  }

  applyAlg(alg: Alg | string): KPattern {
    return this.applyTransformation(this.kpuzzle.algToTransformation(alg));
  }

  isIdentical(other: KPattern): boolean {
    return isPatternDataIdentical(this.kpuzzle, this.patternData, other.patternData);
  }

  /** What leads from the solved puzzle to this pattern; null when interchangeable pieces leave that open. */
  experimentalToTransformation(): KTransformation | null {
    if (!this.kpuzzle.canConvertDefaultPatternToUniqueTransformation()) return null;
    // Position i receives the piece from `permutation[i]`. When the solved puzzle has piece i at
    // position i, the piece now at a position therefore names where it came from: pieces [1, 0, 2]
    // read directly as permutation [1, 0, 2]. The orientation becomes the twist in the same way.
    // `orientationMod` is left out, and a twist that the pattern does not record cannot be
    // recovered.
    const orbits = Object.entries(this.patternData).map(([orbitName, { pieces, orientation }]) => [
      orbitName,
      { permutation: pieces, orientationDelta: orientation },
    ]);
    return new KTransformation(this.kpuzzle, Object.fromEntries(orbits));
  }

  experimentalIsSolved(options: SolvedOptions = {}): boolean {
    // Called as a bare function, so an implementation cannot reach the definition through `this`;
    // it gets the pattern, which leads to the puzzle.
    const isSolved = this.kpuzzle.definition.experimentalIsPatternSolved;
    if (!isSolved) {
      throw new Error('`KPattern.experimentalIsPatternSolved()` is not supported for this puzzle at the moment.');
    }
    return isSolved(this, options);
  }
}
