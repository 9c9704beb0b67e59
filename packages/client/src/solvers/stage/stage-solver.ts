/**
 * The stage solver without its screen: what to ask the workers, when to ask again, and which answers still count.
 *
 * A running solve cannot be called off short of ending its worker, so a question that is overtaken is left to finish,
 * and its answer is dropped by its generation; what has not begun is withdrawn. Only Stop, and leaving, end workers.
 */
import { createStore } from 'zustand/vanilla';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { type CrossSolverPool, createCrossSolverPool, type Enumeration } from './pool/cross-solver-pool.ts';
import {
  defaultCrossSolverPoolSize,
  disposeCrossSolverPool,
  getCrossSolverPool,
  isCrossSolverPoolReady,
} from './pool/shared-pool.ts';
import { chooseGripRotation } from './solution-rotations.ts';
import { bestView, noValues, SolutionReveal, shownViews, type ViewValues } from './stage-answers.ts';
import { poolNeedOf, type SolverMethod, stagesOf } from './stage-methods.ts';
import {
  firstQuestion,
  isRestricted,
  needsRestrictedSolver,
  type StageQuestion,
  type StageRequests,
  stageRequests,
} from './stage-question.ts';

export interface StageSolverState extends StageQuestion {
  readonly status: 'loading' | 'ready' | 'error';
  /** Why; empty when the solver could not be loaded. */
  readonly error: string;
  readonly poolSize?: number;
  /** Counts the pools that were taken, so that a wait can be timed from its start. */
  readonly bindings: number;
  readonly isPreparingXCross: boolean;
  readonly hasXCross: boolean;
  /** The letters of the bottom colours that are shown. */
  readonly colors: string;
  readonly values: ViewValues;
  readonly isSolvingAll: boolean;
  readonly totalMs?: number | undefined;
  readonly view?: number | undefined;
  readonly isListing: boolean;
  readonly enumeration?: Enumeration | undefined;
  readonly chosen: number;
  /** Those chosen by hand, by the text of the solution. */
  readonly grips: Readonly<Record<string, number>>;
}

const SCRAMBLE_REST_MS = 350;
const bestSlots = { slots: '', freePair: '' };
const noListing = { view: undefined, isListing: false, enumeration: undefined, chosen: 0, grips: {} };
const noAnswers = { ...noListing, values: noValues, isSolvingAll: false, totalMs: undefined };

/** A text that can't be read is no question, like an empty one. */
const inFaceTurns = (scramble: string) => rewriteRotationFree(scramble) ?? '';
const textOf = (failure: unknown) => (failure instanceof Error ? failure.message : String(failure));

/** Another grip would rename the moves, and so break a restriction. */
export const gripOf = (state: StageSolverState, solution: string): number =>
  state.grips[solution] ?? (isRestricted(state) ? 0 : chooseGripRotation(solution));

export class StageSolver {
  readonly state;
  private pool: CrossSolverPool | undefined;
  private restrictedPool: CrossSolverPool | undefined;
  private readonly generations = { binding: 0, overview: 0, listing: 0, xcross: 0 };
  /** Once for each overview, and not after a view was pressed. */
  private maySelectBest = false;
  private scrambleRest: ReturnType<typeof setTimeout> | undefined;

  constructor(scramble: string) {
    this.state = createStore<StageSolverState>(() => ({
      ...firstQuestion,
      ...noAnswers,
      scramble: inFaceTurns(scramble),
      status: isCrossSolverPoolReady(poolNeedOf(firstQuestion.method)) ? 'ready' : 'loading',
      error: '',
      bindings: 0,
      isPreparingXCross: false,
      hasXCross: false,
      colors: 'WY',
    }));
  }

  /** Answers how to leave. The shared pool stays, but no search goes on behind the timer. */
  start(): () => void {
    this.bindPool();
    return () => {
      // Whoever comes back wants the table that is being made, whatever was looked at last; no search follows it.
      if (this.pool?.isGettingXCross()) this.forgetAnswers({});
      else this.stop();
      this.begin('binding');
      this.restrictedPool?.terminate();
      this.pool = this.restrictedPool = undefined;
    };
  }

  retry(): void {
    disposeCrossSolverPool();
    this.bindPool();
  }

  /** The old answers go at once: they are not this scramble's. The question waits, in case another follows. */
  setScramble(text: string): void {
    const scramble = inFaceTurns(text);
    if (scramble === this.now.scramble) return;
    const isAsked = this.now.status === 'ready' && scramble !== '';
    this.forgetAnswers({ scramble, ...bestSlots, isSolvingAll: isAsked });
    if (isAsked) this.scrambleRest = setTimeout(() => this.restart(), SCRAMBLE_REST_MS);
  }

  setStage(method: SolverMethod, stage: number): void {
    const before = this.now;
    const change = { method, stage: Math.min(stage, stagesOf(method).length - 1), ...bestSlots };
    if (poolNeedOf(method) !== poolNeedOf(before.method)) this.bindPool(change);
    else if (method !== before.method || change.stage !== before.stage) this.restart(change);
  }

  restrict(change: Partial<Pick<StageQuestion, 'families' | 'forbiddenFace'>>): void {
    this.restart(change);
  }

  /** What changes the list of one view, and not the overview. */
  refine(change: Partial<Pick<StageQuestion, 'extra' | 'cap' | 'slots' | 'freePair'>>): void {
    const { slots, freePair, view } = { ...this.now, ...change };
    this.state.setState({ ...change, freePair: slots.split(',').includes(freePair) ? '' : freePair });
    if (view !== undefined) this.select(view);
  }

  setColors(colors: string): void {
    this.state.setState({ colors });
    const { view, values } = this.now;
    if (view === undefined) this.selectBest();
    else if (!shownViews(colors).includes(view)) this.select(bestView(values, colors));
  }

  pressView(view: number): void {
    // A press does not wait for the scramble to rest: the restart would take its answer away.
    if (this.scrambleRest !== undefined) this.restart();
    this.maySelectBest = false;
    this.select(view === this.now.view ? undefined : view);
  }

  choose(chosen: number): void {
    this.state.setState({ chosen });
  }

  turnGrip(solution: string): void {
    this.state.setState((state) => ({ grips: { ...state.grips, [solution]: (gripOf(state, solution) + 1) % 4 } }));
  }

  stop(): void {
    this.dropPendingAnswers();
    this.maySelectBest = false;
    // A pool that is still loading has no work to stop, and must get ready.
    if (this.pool?.isReady()) this.pool.abort();
    this.restrictedPool?.abort();
    this.state.setState({ isPreparingXCross: false, isSolvingAll: false, isListing: false });
  }

  private get now(): StageSolverState {
    return this.state.getState();
  }

  /** Overtakes the work of this kind, and answers whether the new work is still the latest. */
  private begin(work: keyof typeof this.generations): () => boolean {
    const generation = ++this.generations[work];
    return () => generation === this.generations[work];
  }

  private dropPendingAnswers(): void {
    clearTimeout(this.scrambleRest);
    this.scrambleRest = undefined;
    for (const work of ['overview', 'listing', 'xcross'] as const) this.begin(work);
  }

  private forgetAnswers(change: Partial<StageSolverState>): void {
    this.dropPendingAnswers();
    this.pool?.clearQueue();
    this.restrictedPool?.clearQueue();
    this.maySelectBest = true;
    this.state.setState({ ...noAnswers, isPreparingXCross: false, ...change });
  }

  private bindPool(change: Partial<StageQuestion> = {}): void {
    const isCurrent = this.begin('binding');
    const need = poolNeedOf(change.method ?? this.now.method);
    const pool = getCrossSolverPool(need, need === 'first_layer' ? 1 : defaultCrossSolverPoolSize());
    this.pool = pool;
    this.restart({
      ...change,
      status: pool.isReady() ? 'ready' : 'loading',
      error: '',
      poolSize: pool.size,
      bindings: this.now.bindings + 1,
      hasXCross: need === 'cross' && pool.hasXCross(),
    });
    if (pool.isReady()) return;
    pool.ready.then(
      () => isCurrent() && this.restart({ status: 'ready' }),
      (failure) => isCurrent() && this.state.setState({ status: 'error', error: textOf(failure) }),
    );
  }

  private restart(change: Partial<StageSolverState> = {}): void {
    const { status, scramble } = { ...this.now, ...change };
    this.forgetAnswers({ ...change, isSolvingAll: status === 'ready' && scramble !== '' });
    if (this.now.isSolvingAll) void this.solveAll();
  }

  /** The requests for the question as it stands, once their workers have the table that they need. */
  private async prepare(pool: CrossSolverPool): Promise<StageRequests> {
    const question = this.now;
    if (needsRestrictedSolver(question)) {
      this.restrictedPool ??= createCrossSolverPool(Math.min(3, defaultCrossSolverPoolSize()), 'xcross_restrict');
      return stageRequests(this.restrictedPool, question);
    }
    if (question.method === 'std' && question.stage > 0) {
      const isCurrent = this.begin('xcross');
      this.state.setState({ isPreparingXCross: !pool.hasXCross() });
      await pool.ensureXCross().finally(() => {
        if (isCurrent()) this.state.setState({ isPreparingXCross: false, hasXCross: pool.hasXCross() });
      });
    }
    return stageRequests(pool, question);
  }

  /** A failure leaves what it was to answer empty; pressing a view asks again. */
  private async ask(isCurrent: () => boolean, request: (requests: StageRequests) => Promise<void>): Promise<void> {
    try {
      const requests = this.pool && (await this.prepare(this.pool));
      if (requests && isCurrent()) await request(requests);
    } catch (failure) {
      if (isCurrent()) console.warn('[solvers] stage search failed:', failure);
    }
  }

  private setValue(view: number, value: number): void {
    this.state.setState(({ values }) => ({ values: values.map((known, at) => (at === view ? value : known)) }));
  }

  private async solveAll(): Promise<void> {
    const isCurrent = this.begin('overview');
    const startedAt = performance.now();
    await this.ask(isCurrent, async ({ overview }) => {
      const values = await overview((view, value) => isCurrent() && this.setValue(view, value));
      if (values && isCurrent()) this.state.setState({ values });
    });
    if (!isCurrent()) return;
    this.state.setState({ isSolvingAll: false, totalMs: performance.now() - startedAt });
    this.selectBest();
  }

  private selectBest(): void {
    const { values, colors, isSolvingAll } = this.now;
    const best = bestView(values, colors);
    if (!this.maySelectBest || isSolvingAll || best === undefined) return;
    this.maySelectBest = false;
    this.select(best);
  }

  private select(view: number | undefined): void {
    const isCurrent = this.begin('listing');
    const isListing = view !== undefined && this.now.scramble !== '';
    this.state.setState({ ...noListing, view, isListing });
    if (isListing) void this.list(view, isCurrent);
  }

  private async list(view: number, isCurrent: () => boolean): Promise<void> {
    const reveal = new SolutionReveal((enumeration) => this.state.setState({ enumeration }), isCurrent);
    await this.ask(isCurrent, async ({ list }) => {
      const answer = await list(view, (solution, len) => isCurrent() && reveal.add(solution, len));
      if (!isCurrent()) return;
      this.setValue(view, answer.len);
      this.choose(0);
      reveal.finish(answer);
    });
    if (isCurrent()) this.state.setState({ isListing: false });
  }
}
