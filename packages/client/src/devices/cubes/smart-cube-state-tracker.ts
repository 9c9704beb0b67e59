/** The stickers of the connected cube, move by move, and the moment at which they become solved. */

import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { CubieTracker } from '../../puzzles/training/cubie-tracker.ts';
import { DeviceMoveClock } from './device-move-clock.ts';
import type { CubeMoveMetadata } from './smart-cube-driver.ts';

/**
 * Applies each turn to a model of the cube and tells the options what came of it. `open` begins a
 * run under a new generation and hands out functions that do nothing once `dispose` has moved the
 * generation on. Moves and adopted states both pass through `readCube`, which works out the
 * stickers and notices the step from unsolved to solved. After a move the listeners hear of the
 * move first, then of the new snapshot, and last of a solve.
 */
export interface SmartCubeTrackerSnapshot {
  active: boolean;
  generation: number;
  facelets?: FaceletString;
  /** Before `projectFacelets`. */
  rawFacelets?: FaceletString;
  lastMove?: string;
  lastMoveMetadata?: CubeMoveMetadata | undefined;
  solved: boolean;
}

export interface SmartCubeMoveEvent {
  move: string;
  /** By the page's clock. */
  timestamp: number;
  /** After the move. */
  facelets: FaceletString;
  rawFacelets: FaceletString;
  metadata: CubeMoveMetadata | undefined;
}

/** One connection's hold on the tracker; it does nothing once another has been opened. */
export interface SmartCubeTrackingRun {
  generation: number;
  isCurrent(): boolean;
  /** Says whether the stickers were those of a cube. */
  adoptFacelets(facelets: FaceletString, timestamp?: number): boolean;
  move(token: string, deviceTimestamp?: number, metadata?: CubeMoveMetadata): SmartCubeMoveEvent | undefined;
}

export interface SmartCubeTrackerOptions {
  now?(): number;
  onChange?(snapshot: SmartCubeTrackerSnapshot): void;
  onMove?(event: SmartCubeMoveEvent): void;
  onSolved?(timestamp: number): void;
  projectFacelets?(facelets: FaceletString): FaceletString;
  isSolved?(facelets: FaceletString): boolean;
}

export class SmartCubeStateTracker {
  private readonly cube = new CubieTracker();
  private readonly clock = new DeviceMoveClock();
  /**
   * `solved` starts as true, so that a cube which is already solved when first read does not count
   * as a solve.
   */
  private snapshot: SmartCubeTrackerSnapshot = { active: false, generation: 0, solved: true };

  constructor(private readonly options: SmartCubeTrackerOptions = {}) {}

  /**
   * A copy, because `readCube` changes the snapshot in place and a listener may keep what it was
   * given.
   */
  getSnapshot = (): SmartCubeTrackerSnapshot => ({ ...this.snapshot });
  getFacelets = (): FaceletString | undefined => this.snapshot.facelets;
  getRawFacelets = (): FaceletString | undefined => this.snapshot.rawFacelets;

  open({ publishInitialState = true } = {}): SmartCubeTrackingRun {
    this.dispose();
    this.snapshot.active = true;
    // Without this the stickers stay undefined until a state is adopted or a move arrives.
    if (publishInitialState) this.readCube();
    const { generation } = this.snapshot;
    const isCurrent = () => this.snapshot.generation === generation;
    this.announce();
    return {
      generation,
      isCurrent,
      adoptFacelets: (facelets, timestamp) =>
        isCurrent() && this.cube.adoptFacelets(facelets) && this.republish(timestamp),
      move: (...move) => (isCurrent() ? this.move(...move) : undefined),
    };
  }

  close(): void {
    this.dispose();
    this.announce();
  }

  /** Closes without telling anybody. */
  dispose(): void {
    this.cube.reset();
    this.clock.reset();
    // If the open run has generation 3, this makes it 4 and the run's `isCurrent` turns false for
    // good.
    this.snapshot = { active: false, generation: this.snapshot.generation + 1, solved: true };
  }

  /** Solved by decree, which ends no solve. */
  resetState(): boolean {
    if (!this.snapshot.active) return false;
    this.cube.reset();
    // The answer is dropped on purpose of the decree: it may say that the cube has just become
    // solved, and `onSolved` must not follow.
    this.readCube();
    this.announce();
    return true;
  }

  republish(timestamp = this.now()): boolean {
    if (!this.snapshot.active) return false;
    const solvedNow = this.readCube();
    this.announce();
    if (solvedNow) this.options.onSolved?.(timestamp);
    return true;
  }

  resetClock(): void {
    this.clock.reset();
  }

  private now(): number {
    return this.options.now?.() ?? Date.now();
  }

  private move(move: string, deviceTimestamp?: number, metadata?: CubeMoveMetadata): SmartCubeMoveEvent {
    // Taken before the clock can be reset below, so the solving move keeps its own time and only
    // the next one counts afresh.
    const timestamp = this.clock.stamp(deviceTimestamp, this.now());
    this.cube.applyMove(move);
    const solvedNow = this.readCube(metadata);
    if (solvedNow) this.clock.reset(); // a drift that went on adding up would make a later solve jump
    this.snapshot.lastMove = move;
    // `readCube` has just filled in both sets of stickers, so neither can be undefined here.
    const event = { move, timestamp, facelets: this.getFacelets()!, rawFacelets: this.getRawFacelets()!, metadata };
    this.options.onMove?.(event);
    this.announce();
    if (solvedNow) this.options.onSolved?.(timestamp);
    return event;
  }

  /** Brings the snapshot up to date, and says whether that has made it solved. */
  private readCube(lastMoveMetadata?: CubeMoveMetadata): boolean {
    // Must be read before the snapshot is overwritten. A scrambled cube has false here; the last
    // turn makes `solved` true, and the answer is true. Reading the same cube again finds true and
    // answers false, so one solve is reported once.
    const wasSolved = this.snapshot.solved;
    const rawFacelets = this.cube.getFacelets();
    const facelets = this.options.projectFacelets?.(rawFacelets) ?? rawFacelets;
    // Judged by the projected stickers, not the raw ones, unless `isSolved` decides otherwise.
    const solved = this.options.isSolved?.(facelets) ?? facelets === SOLVED_FACELETS;
    // Metadata is written even when undefined, so that of an earlier move does not stick to a
    // later one.
    Object.assign(this.snapshot, { facelets, rawFacelets, solved, lastMoveMetadata });
    return solved && !wasSolved;
  }

  private announce(): void {
    this.options.onChange?.(this.getSnapshot());
  }
}
