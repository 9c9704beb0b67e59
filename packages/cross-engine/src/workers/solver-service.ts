/** A solver worker's life: it builds the solvers of one need, then answers requests until the pool ends it. */
import { SOLVER_TABLES_BY_NEED, type SolverNeed, type TableName } from '../tables/catalogue.ts';
import { type Bytes, fetchTable, tableUrl, unpacked, verified } from '../tables/table-bytes.ts';
import type { Engine, LoadEngine } from './load-engine.ts';
import type {
  EnsureRequest,
  InitRequest,
  SolveRequest,
  SolverReply,
  SolverRequest,
  XCrossSupply,
} from './solver-protocol.ts';
import { answerOf, HANDLERS, type Solvers, withDefaults } from './solver-requests.ts';

type GetTable = (name: TableName) => Promise<Bytes>;

/** A table that cannot be had costs only the time to compute it at the first question. */
const buildOpt = (Solver: Engine['Cube222Solver'], table: Promise<Bytes>) =>
  table.then((bytes) => Solver.from_dist(bytes)).catch(() => new Solver());

/**
 * What each need is built from. A table that fails to arrive makes the whole init fail, except for
 * the three small puzzles, which go through buildOpt.
 */
const BUILDERS: Record<SolverNeed, (engine: Engine, table: GetTable) => Solvers | Promise<Solvers>> = {
  cross: async (engine, table) => ({ cross: new engine.CrossSolver(await table('pt_cross')) }),
  f2leo: async (engine, table) => ({ f2leo: new engine.F2leoSolver(await table('pt_cross')) }),
  variant: async (engine, table) => {
    // The solver takes its tables by position, so the order in the catalogue must be the
    // constructor's. Promise.all keeps that order, whichever table arrives first.
    const tables = await Promise.all(SOLVER_TABLES_BY_NEED.variant.map(table));
    return { variant: new engine.VariantSolver(...(tables as [Bytes, Bytes, Bytes, Bytes, Bytes, Bytes])) };
  },
  first_layer: async (engine, table) => ({
    'first-layer': new engine.FirstLayerSolver(await table('opt_first_layer')),
  }),
  222: async (engine, table) => ({ cube222: await buildOpt(engine.Cube222Solver, table('opt_222')) }),
  pyraminx: async (engine, table) => ({ pyraminx: await buildOpt(engine.PyraminxSolver, table('opt_pyraminx')) }),
  skewb: async (engine, table) => ({ skewb: await buildOpt(engine.SkewbSolver, table('opt_skewb')) }),
  cross_restrict: (engine) => ({ cross_restrict: new engine.CrossRestrictSolver() }),
  xcross_restrict: (engine) => ({ xcross_restrict: new engine.XCrossRestrictSolver() }),
  block222: (engine) => ({ block222: new engine.Block222Solver() }),
  daisy: (engine) => ({ daisy: new engine.DaisySolver() }),
  // Holds two solvers, so that this worker can answer block222 requests too.
  roux223: (engine) => ({ roux223: new engine.Roux223Solver(), block222: new engine.Block222Solver() }),
  eodr: (engine) => ({ eodr: new engine.EoDrSolver() }),
  htr: (engine) => ({ htr: new engine.HtrSolver() }),
  htr2: (engine) => ({ htr2: new engine.HtrPhase2Solver() }),
  fr: (engine) => ({ fr: new engine.FrSolver() }),
  chain: (engine) => ({ chain: new engine.ChainSolver() }),
};

/**
 * A bare buffer gets a view over it, without a copy.
 */
const asBytes = (data: Bytes | ArrayBuffer): Bytes => (data instanceof Uint8Array ? data : new Uint8Array(data));

/**
 * Returns the handler for one worker's messages; the variables below are its whole state. A solve
 * request does not wait for the init and fails if it comes too early, so the page has to await
 * 'ready' first. An ensure_xcross request does wait.
 */
export function serveSolvers(post: (reply: SolverReply) => void, loadEngine: LoadEngine) {
  let solvers: Solvers = {};
  // Only the two texts are kept: the init message may hold 55 MB.
  let tables = { base: '', query: '' };
  let initialised: Promise<void> | undefined;
  // The attachment under way, if there is one.
  let attaching: Promise<void> | undefined;

  // What the page supplies counts for the xcross table alone; all others are fetched.
  // `xcrossBytes` skip the check of size and digest, which the sender must have made, while packed
  // or fetched bytes go through it here.
  async function getTable(name: TableName, { xcrossBytes, gz }: XCrossSupply): Promise<Bytes> {
    if (name === 'pt_cross_C4E0' && xcrossBytes) return asBytes(xcrossBytes);
    if (name === 'pt_cross_C4E0' && gz) return verified(name, await unpacked(asBytes(gz)));
    return verified(name, await fetchTable(tableUrl(tables.base, name, tables.query)));
  }

  async function attachXCross(supply: XCrossSupply): Promise<void> {
    const { cross } = solvers;
    if (!cross) throw new Error('cross solver not initialized');
    // Once the table is there, later requests succeed at once and what they bring goes unused.
    if (cross.has_xcross()) return;
    // A request that comes during an attachment joins it, and its own supply is ignored. Clearing
    // the variable afterwards lets a new request try again after a failure.
    attaching ??= getTable('pt_cross_C4E0', supply)
      .then((bytes) => cross.attach_xcross(bytes))
      .finally(() => {
        attaching = undefined;
      });
    return attaching;
  }

  async function init(request: InitRequest): Promise<void> {
    // Must come before the solvers are built, as getTable reads both texts.
    tables = { base: request.tablesBase, query: request.tableQuery ?? '' };
    const engine = await loadEngine(request.glueUrl, request.moduleUrl);
    // With `in` instead of hasOwn, a need such as 'toString' would pass for a known one.
    const need = Object.hasOwn(BUILDERS, request.need) ? (request.need as SolverNeed) : 'cross';
    solvers = await BUILDERS[need](engine, (name) => getTable(name, request));
    // Awaited before 'ready', so a failure here is reported as a failed init.
    if (need === 'cross' && request.xcross) await attachXCross(request);
    post({ type: 'ready' });
  }

  async function ensureXCross(request: EnsureRequest): Promise<void> {
    // If the init failed, its error is thrown again here and answers this request as well.
    await initialised;
    await attachXCross(request);
    post({ type: 'xcross_ready', id: request.id });
  }

  function solve(request: SolveRequest): void {
    const handler = HANDLERS.get(request.type);
    if (!handler) return;
    const { id } = request;
    const start = performance.now();
    // Interim messages get the request's id here, since the handlers do not know it.
    const outcome = handler.run(solvers, withDefaults(request), (interim) => post({ ...interim, id }));
    // Measured before the outcome is parsed, so it covers the solver's run alone. The 'solve'
    // answer goes without it.
    const time = request.type === 'solve' ? {} : { ms: performance.now() - start };
    post({ type: handler.reply ?? request.type, id, ...answerOf(outcome), ...time });
  }

  return async (request: SolverRequest): Promise<void> => {
    try {
      if (request.type === 'init') {
        // Stored before it is awaited, so that an ensure_xcross arriving meanwhile finds something
        // to wait for.
        initialised = init(request as InitRequest);
        await initialised;
      } else if (request.type === 'ensure_xcross') await ensureXCross(request as EnsureRequest);
      else solve(request as SolveRequest);
    } catch (error) {
      // An init request has no id, so its error goes out without one.
      const id = 'id' in request ? { id: request.id } : {};
      post({
        type: 'error',
        operation: request.type,
        ...id,
        error: error instanceof Error ? error.message : String(error),
      });
    }
  };
}
