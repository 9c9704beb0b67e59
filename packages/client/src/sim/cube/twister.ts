/**
 * A cube's queue of moves. It starts as many as the cube's locks allow: turns of one axis run together, another axis
 * waits for them. "#" resets, "*" scrambles, "." and "~" pause, and ";" waits until nothing turns.
 */
import { insist, sharedTweener, type Tween, turnTiming } from '../motion/tweener.ts';
import { applyRotations, applyRotationsInWorker, setupJob, showSetup } from '../setup/cube-setup.ts';
import type { Placement } from '../setup/layer-rotations.ts';
import type { ModelTwister } from '../sim-model.ts';
import type { Cube } from './cube.ts';
import { MoveToken, MoveTree } from './move-notation.ts';
import { QUARTER_TURN } from './slice-group.ts';

interface QueuedMove {
  readonly action: MoveToken;
  readonly formulaDurationTicks: number | undefined;
}

const randomBelow = (count: number): number => Math.floor(Math.random() * count);

export class Twister implements ModelTwister {
  /** For undo and redo. */
  instantTurns = false;
  lastSetupCpuMs = 0;
  lastSetupParts = { finish: 0, reset: 0, parse: 0, loop: 0, rebuild: 0 };
  private queue: QueuedMove[] = [];
  private pauseTween: Tween | undefined;
  private suppressRedoClear = false;
  /** A layer that settles at once calls back; the next move must not start between two layers of this one. */
  private isQueueHeld = false;
  /** Counts setups, so that one that comes back from the worker never replaces a later one. */
  private setups = 0;

  constructor(private readonly cube: Cube) {
    cube.callbacks.push(this.update);
  }

  get length(): number {
    return this.queue.length;
  }

  /** With what turns now. */
  get backlog(): number {
    return this.queue.length + Number(this.cube.busy);
  }

  push(text: string, reverse = false, times = 1, ticks?: number): void {
    for (const action of new MoveTree(text, reverse, times).parse()) {
      this.queue.push({ action, formulaDurationTicks: ticks });
    }
    this.update();
  }

  readonly update = (): void => {
    if (this.isQueueHeld) return;
    this.holdingQueue(() => {
      for (let next = this.queue.shift(); next; next = this.queue.shift()) {
        if (this.perform(next.action, false, false, next.formulaDurationTicks)) continue;
        this.queue.unshift(next);
        return;
      }
    });
  };

  /** One move, now; false when its layers are not free. `force` lands whatever is in the way. */
  twist(token: MoveToken, instant: boolean, force: boolean, ticks?: number): boolean {
    const isDone = this.holdingQueue(() => this.perform(token, instant, force, ticks));
    this.update();
    return isDone;
  }

  /** For moves that come faster than they can be shown: only the newest animates. In any doubt, the fallback is set up. */
  catchUpRealtime(text: string, fallbackText: string, ticks = turnTiming.frames): void {
    const tokens = new MoveTree(text).parse();
    const moves = [...this.queue.map(({ action }) => action), ...tokens];
    const isPlain =
      tokens.length === text.match(/\S+/g)?.length && moves.every((move) => this.cube.table.convert(move).length > 0);
    const jumpToLast = () => {
      this.queue = [];
      const wereFree = this.cube.table.all.map((group) => group.finishForRealtimeCatchUp()).every(Boolean);
      return (
        wereFree && !this.cube.busy && moves.every((move, at) => this.turn(move, at < moves.length - 1, false, ticks))
      );
    };
    const isShown = isPlain && Number.isFinite(ticks) && ticks > 0 && this.holdingQueue(jumpToLast) && this.cube.busy;
    if (!isShown) this.setup(fallbackText);
  }

  /** Shows at once what the text makes of the solved cube. A text that is refused changes nothing. */
  setup(text: string, reverse = false, times = 1): void {
    const { job, show } = this.beginSetup(text, reverse, times);
    show(applyRotations(job));
  }

  /** The same, with the turning done in a worker; until then the cube stays as it is. */
  async setupAsync(text: string, reverse = false, times = 1): Promise<void> {
    if (typeof Worker === 'undefined') return this.setup(text, reverse, times);
    const { job, show } = this.beginSetup(text, reverse, times);
    const ticket = this.setups;
    const placement = await applyRotationsInWorker(job);
    if (ticket !== this.setups) return;
    this.settle();
    show(placement);
  }

  /** Random moves, never two of one axis in a row. */
  scrambler(): string {
    const { order } = this.cube;
    let axis = randomBelow(3);
    return Array.from({ length: 9 * order }, () => {
      axis = (axis + 1 + randomBelow(2)) % 3;
      const depth = 1 + randomBelow(Math.floor(order / 2));
      const draw = Math.random();
      return `${depth > 1 ? depth : ''}${'UDRLFB'[2 * axis + randomBelow(2)]}${draw < 0.4 ? '2' : draw < 0.7 ? "'" : ''}`;
    }).join(' ');
  }

  /** One quarter turn of the last move. */
  undo(): void {
    const { last, redoStack } = this.cube.history;
    if (!last) return;
    redoStack.push(new MoveToken(last.sign, last.reverse));
    this.retrace(new MoveToken(last.sign, !last.reverse));
  }

  redo(): void {
    const token = this.cube.history.redoStack.pop();
    if (token) this.retrace(token);
  }

  /** Moves that wait for a layer under a finger stay in the queue. */
  finish(): void {
    let waiting: number;
    do {
      waiting = this.queue.length;
      sharedTweener.finish();
    } while (this.queue.length < waiting);
  }

  dispose(): void {
    this.queue = [];
    this.setups++;
    if (this.pauseTween) sharedTweener.cancel(this.pauseTween);
    this.pauseTween = undefined;
  }

  private holdingQueue<Result>(work: () => Result): Result {
    const wasHeld = this.isQueueHeld;
    this.isQueueHeld = true;
    try {
      return work();
    } finally {
      this.isQueueHeld = wasHeld;
    }
  }

  private perform(token: MoveToken, instant: boolean, force: boolean, ticks = turnTiming.frames): boolean {
    const { sign } = token;
    if (sign === '#' || sign === '*') {
      this.setup(sign === '#' ? '' : this.scrambler());
      return true;
    }
    if (sign !== '.' && sign !== '~' && sign !== ';') return this.turn(token, instant, force, ticks);
    if (instant || force) this.cube.callback();
    else if (!this.cube.lock('a', 1)) return false;
    else if (sign === ';') this.endPause();
    else {
      this.pauseTween = sharedTweener.tween(0, 1, ticks * token.times, (value) => {
        if (value === 1) this.endPause();
        return value === 1;
      });
    }
    return true;
  }

  private endPause(): void {
    this.pauseTween = undefined;
    this.cube.unlock('a', 1);
    this.cube.callback();
  }

  private turn(token: MoveToken, instant: boolean, force: boolean, ticks: number): boolean {
    const turns = this.cube.table.convert(token);
    if (turns.length === 0) return true;
    for (const { group, twist } of turns) {
      const attempt = () => group.twist(twist * QUARTER_TURN, instant, true, ticks);
      if (force ? insist(attempt) : attempt()) continue;
      if (force) console.warn('[sim] twister.twist(force): layer never locked, skipped');
      return false;
    }
    this.cube.record(token);
    if (!this.suppressRedoClear) this.cube.history.redoStack.length = 0;
    return true;
  }

  private retrace(token: MoveToken): void {
    this.suppressRedoClear = true;
    this.twist(token, this.instantTurns, true);
    this.suppressRedoClear = false;
  }

  /** Ends all that this cube is doing. Other cubes share the scheduler, and turn on. */
  private settle(): void {
    this.queue = [];
    this.setups++;
    if (this.pauseTween) sharedTweener.finish(this.pauseTween);
    for (const group of this.cube.table.all) group.finishForRealtimeCatchUp();
  }

  private beginSetup(text: string, reverse: boolean, times: number) {
    const startMs = performance.now();
    let lapMs = startMs;
    const lap = () => {
      const before = lapMs;
      lapMs = performance.now();
      return lapMs - before;
    };
    const tokens = new MoveTree(text, reverse, times).parse();
    const restart = tokens.findLastIndex(({ sign }) => sign === '#' || sign === '*');
    const scramble = tokens[restart]?.sign === '*' ? new MoveTree(this.scrambler()).parse() : [];
    const parse = lap();
    this.settle();
    const finish = lap();
    const job = setupJob(this.cube, [...scramble, ...tokens.slice(restart + 1)]);
    const reset = lap();
    const show = (placement: Placement) => {
      const loop = lap();
      showSetup(this.cube, placement);
      this.cube.history.clear();
      this.cube.history.init = text;
      this.cube.callback();
      this.lastSetupParts = { finish, reset, parse, loop, rebuild: lap() };
      this.lastSetupCpuMs = lapMs - startMs;
    };
    return { job, show };
  }
}
