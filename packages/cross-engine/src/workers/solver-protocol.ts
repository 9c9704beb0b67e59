/** What a solver worker is told and what it answers. */
import type { Solutions } from '../core/search.ts';
import type { Chain } from '../solvers/chain-solver.ts';
import type { Bytes } from '../tables/table-bytes.ts';

export interface XCrossSupply {
  /** The table itself, already verified. */
  xcrossBytes?: Bytes | ArrayBuffer;
  /**
   * The packed table, which the worker unpacks and checks itself; read only if `xcrossBytes` is
   * absent.
   */
  gz?: Bytes | ArrayBuffer;
}

export interface InitRequest extends XCrossSupply {
  type: 'init';
  glueUrl: string;
  moduleUrl: string;
  tablesBase: string;
  tableQuery?: string;
  /**
   * A need that is not known is served as 'cross'.
   */
  need: string;
  /**
   * Has the table attached before 'ready' is sent; without effect for needs other than 'cross'.
   */
  xcross?: boolean;
}

export interface EnsureRequest extends XCrossSupply {
  type: 'ensure_xcross';
  id: number;
}

/** Each type of request reads the fields that it needs. */
export interface SolveFields {
  scramble: string;
  face: number;
  variant: number;
  stage: number;
  k: number;
  cumulative: boolean;
  pseudo: boolean;
  extra?: number;
  cap?: number;
  combo: string;
  base: number;
  /**
   * Absent and 0 are not the same: without a mask the unmasked call is made, while 0 is passed on
   * as a mask.
   */
  mask?: number;
  lo: number;
  hi: number;
  maxRot: number;
  config: string;
}

export interface SolveRequest extends Partial<SolveFields> {
  /**
   * A type without a handler gets no answer.
   */
  type: string;
  id: number;
}

export type SolverRequest = InitRequest | EnsureRequest | SolveRequest;

/**
 * The form follows what the solver returned: a number, an array of numbers, or JSON text, which is
 * parsed.
 */
export type Answer = { value: number } | { values: number[] } | { data: Solutions | { chains: Chain[] } };

/**
 * Sent ahead of the closing answer, under the same id.
 */
export type Interim =
  | { type: 'moves_partial' | 'xcr_partial'; m: string; c: string; len: number }
  | { type: 'face_progress'; face: number; value: number };

export type SolverReply =
  | { type: 'ready' }
  | { type: 'xcross_ready'; id: number }
  | { type: 'error'; operation: string; id?: number; error: string }
  | (Interim & { id: number })
  | (Answer & { type: string; id: number; ms?: number });
