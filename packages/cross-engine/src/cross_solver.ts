/** The solver module as its workers load it. The default export comes first, with the URL of `cross_solver_bg`. */
export { loadKernel as default } from './core/kernel.ts';
export { Block222Solver, Roux223Solver } from './solvers/block-solvers.ts';
export { ChainSolver } from './solvers/chain-solver.ts';
export { CrossSolver } from './solvers/cross-solver.ts';
export { generate_xcross_table } from './solvers/cross-tables.ts';
export { F2leoSolver } from './solvers/f2leo-solver.ts';
export { DaisySolver, FirstLayerSolver } from './solvers/layer-solvers.ts';
export { EoDrSolver, FrSolver, HtrPhase2Solver, HtrSolver } from './solvers/reduction-solvers.ts';
export { CrossRestrictSolver, XCrossRestrictSolver } from './solvers/restricted-solvers.ts';
export { Cube222Solver, PyraminxSolver, SkewbSolver } from './solvers/small-puzzles.ts';
export { VariantSolver } from './solvers/variant-solver.ts';
