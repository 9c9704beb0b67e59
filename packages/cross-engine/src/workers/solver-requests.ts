/** Which call of which solver answers each type of request, and under what type the answer goes back. */
import type { OnFace, OnSolution } from '../core/search.ts';
import type { Engine } from './load-engine.ts';
import type { Answer, Interim, SolveFields } from './solver-protocol.ts';

/**
 * The keys are the names under which a worker holds its solvers. They are not always the prefix of
 * the request's type: 'first-layer' answers first_layer_stage.
 */
interface SolverClasses {
  cross: Engine['CrossSolver'];
  cross_restrict: Engine['CrossRestrictSolver'];
  xcross_restrict: Engine['XCrossRestrictSolver'];
  f2leo: Engine['F2leoSolver'];
  variant: Engine['VariantSolver'];
  block222: Engine['Block222Solver'];
  daisy: Engine['DaisySolver'];
  'first-layer': Engine['FirstLayerSolver'];
  roux223: Engine['Roux223Solver'];
  eodr: Engine['EoDrSolver'];
  htr: Engine['HtrSolver'];
  htr2: Engine['HtrPhase2Solver'];
  fr: Engine['FrSolver'];
  chain: Engine['ChainSolver'];
  cube222: Engine['Cube222Solver'];
  pyraminx: Engine['PyraminxSolver'];
  skewb: Engine['SkewbSolver'];
}

type Kind = keyof SolverClasses;
/**
 * A worker builds the solvers of one need, so most entries are missing and each use has to check.
 */
export type Solvers = { [K in Kind]?: InstanceType<SolverClasses[K]> };

/** One number, several, or JSON text. */
type Outcome = number | Uint32Array | string;
type Tell = (interim: Interim) => void;

/**
 * What the table below holds for a type of request. The run is synchronous, so whatever it tells
 * on the way is sent before its outcome.
 */
interface Handler {
  /** The type of the reply, where it is not the request's. */
  reply: string | undefined;
  run(solvers: Solvers, fields: SolveFields, tell: Tell): Outcome;
}

/**
 * Ties a call to the solver it needs. The solver is looked up at each run and not here, because
 * the table of handlers is built when the module loads, before there are any solvers. If the
 * worker was started for another need, the error thrown here becomes the reply.
 */
function by<K extends Kind>(
  kind: K,
  run: (solver: NonNullable<Solvers[K]>, fields: SolveFields, tell: Tell) => Outcome,
  reply?: string,
): Handler {
  return {
    reply,
    run(solvers, fields, tell) {
      const solver = solvers[kind];
      if (!solver) throw new Error(`${kind} solver not initialized`);
      return run(solver, fields, tell);
    },
  };
}

/**
 * Turns the solver's callback with its loose arguments into a message; the service adds the
 * request's id.
 */
const partials =
  (type: 'moves_partial' | 'xcr_partial', tell: Tell): OnSolution =>
  (m, c, len) =>
    tell({ type, m, c, len });
const progress =
  (tell: Tell): OnFace =>
  (face, value) =>
    tell({ type: 'face_progress', face, value });

/**
 * Makes two entries from one kind: 'daisy' gives daisy_stage, which is answered as 'variant', and
 * daisy_moves, which is answered under its own name. Only the second needs a face.
 */
const oneStep = (kind: 'block222' | 'daisy' | 'htr' | 'htr2' | 'fr') => ({
  [`${kind}_stage`]: by(kind, (solver, { scramble }) => solver.solve(scramble), 'variant'),
  [`${kind}_moves`]: by(kind, (solver, { scramble, face, extra = 0, cap = 20 }) =>
    solver.solve_moves(scramble, face, extra, cap),
  ),
});

/**
 * Like oneStep, but these solvers take a stage as well. `name` is for a kind whose requests are
 * spelt differently, as with 'first-layer' and first_layer_moves.
 */
const staged = (kind: 'first-layer' | 'roux223' | 'eodr', name: string = kind) => ({
  [`${name}_stage`]: by(kind, (solver, { scramble, stage }) => solver.solve_stage(scramble, stage), 'variant'),
  [`${name}_moves`]: by(kind, (solver, { scramble, stage, face, extra = 0, cap = 20 }) =>
    solver.solve_moves(scramble, stage, face, extra, cap),
  ),
});

/**
 * The length is wrapped in an array so that it goes back as `values`, as other 'variant' answers
 * do: a length of 1 is sent as [1] and not as a bare number.
 */
const smallPuzzle = (kind: 'cube222' | 'pyraminx' | 'skewb') => ({
  [`${kind}_len`]: by(kind, (solver, { scramble }) => Uint32Array.of(solver.solve(scramble)), 'variant'),
  [`${kind}_moves`]: by(kind, (solver, { scramble }) => solver.solve_moves(scramble)),
});

/**
 * A Map finds only what was put in. In a plain object a request of type 'toString' would find the
 * inherited method.
 */
export const HANDLERS: ReadonlyMap<string, Handler> = new Map(
  Object.entries({
    solve: by(
      'cross',
      (solver, { scramble, variant, cumulative }) =>
        cumulative ? solver.solve_cumulative(scramble, variant) : solver.solve(scramble, variant),
      'result',
    ),
    face: by('cross', (solver, { scramble, variant, face, mask }) =>
      mask === undefined
        ? solver.solve_face(scramble, variant, face)
        : solver.solve_face_masked(scramble, variant, face, mask),
    ),
    moves: by('cross', (solver, { scramble, variant, face, extra = 0, cap = 50, combo, mask }, tell) => {
      // Both calls begin with these six arguments, in this order; the masked one has the mask
      // between them and the callback.
      const cell = [scramble, variant, face, extra, cap, combo] as const;
      // Solutions are told one by one as they are found, and the text returned at the end is the
      // answer to the request itself.
      const onSolution = partials('moves_partial', tell);
      return mask === undefined
        ? solver.solve_moves(...cell, onSolution)
        : solver.solve_moves_masked(...cell, mask, onSolution);
    }),
    // The length comes from a list: as a text, a cross that is solved and one that cannot be are both empty.
    cr_face: by(
      'cross_restrict',
      (solver, { scramble, face, lo, hi, maxRot }) =>
        JSON.parse(solver.solve_cross_restricted_moves(scramble, face, lo, hi, maxRot, 0, 1)).len,
    ),
    cr_moves: by('cross_restrict', (solver, { scramble, face, lo, hi, maxRot, extra = 2, cap = 10 }) =>
      solver.solve_cross_restricted_moves(scramble, face, lo, hi, maxRot, extra, cap),
    ),
    // As unsigned numbers, −1 is none and −2 undecided.
    xcr_grid: by('xcross_restrict', (solver, { scramble, lo, hi, maxRot, k }) =>
      Uint32Array.from(JSON.parse(solver.solve_xcross_restricted_grid(scramble, lo, hi, maxRot, k))),
    ),
    xcr_moves: by(
      'xcross_restrict',
      (solver, { scramble, face, lo, hi, maxRot, extra = 2, cap = 10, k, combo }, tell) => {
        // The partial answers have a type of their own, while the closing one goes back as
        // xcr_moves.
        const onSolution = partials('xcr_partial', tell);
        return solver.solve_xcross_restricted_moves(scramble, face, lo, hi, maxRot, extra, cap, k, combo, onSolution);
      },
    ),
    f2leo: by('f2leo', (solver, { scramble, pseudo }) =>
      pseudo ? solver.solve_pseudo_f2leo(scramble) : solver.solve_f2leo(scramble),
    ),
    f2leo_stage: by(
      'f2leo',
      (solver, { scramble, pseudo, stage, mask }, tell) =>
        mask === undefined
          ? solver.solve_f2leo_stage_progress(scramble, pseudo, stage, progress(tell))
          : solver.solve_f2leo_stage_masked(scramble, pseudo, stage, mask),
      'f2leo',
    ),
    f2leo_moves: by('f2leo', (solver, { scramble, pseudo, face, stage, extra = 0, cap = 20, combo, mask }) => {
      const cell = [scramble, pseudo, face, stage, extra, cap, combo] as const;
      // Compared with undefined because a mask of 0 is a mask too and must not lead to the
      // unmasked call.
      return mask === undefined ? solver.solve_moves(...cell) : solver.solve_moves_masked(...cell, mask);
    }),
    variant: by('variant', (solver, { scramble, variant }) => solver.solve(scramble, variant)),
    variant_stage: by(
      'variant',
      (solver, { scramble, variant, stage, mask }, tell) =>
        mask === undefined
          ? solver.solve_stage_progress(scramble, variant, stage, progress(tell))
          : solver.solve_stage_masked(scramble, variant, stage, mask),
      'variant',
    ),
    variant_moves: by(
      'variant',
      (solver, { scramble, variant, face, stage, extra = 0, cap = 20, combo, base, mask }) => {
        // `base` counts among the shared arguments here and is −1 if the request does not give it.
        const cell = [scramble, variant, face, stage, extra, cap, combo, base] as const;
        return mask === undefined ? solver.solve_moves(...cell) : solver.solve_moves_masked(...cell, mask);
      },
    ),
    chain_solve: by('chain', (solver, { scramble, config }) => solver.solve_chain(scramble, config || '{}')),
    ...oneStep('block222'),
    ...oneStep('daisy'),
    ...oneStep('htr'),
    ...oneStep('htr2'),
    ...oneStep('fr'),
    ...staged('first-layer', 'first_layer'),
    ...staged('roux223'),
    ...staged('eodr'),
    ...smallPuzzle('cube222'),
    ...smallPuzzle('pyraminx'),
    ...smallPuzzle('skewb'),
  }),
);

/**
 * Fills in what a solver must be given. `extra`, `cap` and `mask` stay absent if the request lacks
 * them: the handlers have defaults of their own, such as a cap of 50 for moves and 10 for
 * cr_moves, and a missing mask has a meaning.
 */
export function withDefaults(request: Partial<SolveFields>): SolveFields {
  const { scramble = '', cumulative = false, pseudo = false, combo = '', base = -1, config = '' } = request;
  const { face = 0, variant = 0, stage = 0, k = 0, lo = 0, hi = 0, maxRot = 0 } = request;
  // `| 0` makes a whole 32-bit number, so 2.7 becomes 2 and null becomes 0. `lo` and `hi` go
  // through as they are; a value of 2 ** 31 would turn negative.
  const whole = { face, variant: variant | 0, stage: stage | 0, k: k | 0, lo, hi, maxRot: maxRot | 0 };
  // The request comes first so that the values made above replace its own, while its optional
  // fields survive.
  return { ...request, ...whole, scramble, cumulative, pseudo, combo, base, config };
}

/**
 * Goes by the type and not by the value, so a 0 is still sent as a value. Text that is not JSON
 * throws, which the service turns into an error reply. The typed array is copied into a plain one.
 */
export function answerOf(outcome: Outcome): Answer {
  if (typeof outcome === 'number') return { value: outcome };
  return typeof outcome === 'string' ? { data: JSON.parse(outcome) } : { values: [...outcome] };
}
