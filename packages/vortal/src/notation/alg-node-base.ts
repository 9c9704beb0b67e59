/**
 * What an alg and all of its nodes share.
 *
 * Nodes are told apart by `kind`, so that printing, simplifying and every other walk over a tree can be written
 * without importing the node classes, which themselves need those walks.
 */
import type { AlgNode } from './alg.ts';

export type NodeKind = 'alg' | 'grouping' | 'move' | 'commutator' | 'conjugate' | 'pause' | 'newline' | 'line-comment';

/** 1 walks a sequence as written, -1 walks it backwards and undoes each step. */
export type Direction = 1 | -1;

export const flipDirection = (direction: Direction): Direction => (direction === 1 ? -1 : 1);

export interface PrintOptions {
  /** "LGN" prints every move as its quantum and amount, without the forms that single puzzles have. */
  notation?: string;
}

/** Where a parsed node stands in its text: the index of its first character and the one past its last. */
export interface CharRange {
  startCharIndex: number;
  endCharIndex: number;
}

// biome-ignore lint/suspicious/noExplicitAny: a class of any arguments.
type ClassOf<T> = abstract new (...args: any[]) => T;

export abstract class AlgNodeBase {
  /** Set by the parser alone; equality and printing ignore them. */
  declare readonly startCharIndex?: number;
  declare readonly endCharIndex?: number;

  abstract get kind(): NodeKind;
  abstract isIdentical(other: unknown): boolean;
  abstract invert(): AlgNodeBase;
  abstract experimentalExpand(direction?: Direction, depth?: number): Generator<AlgNode>;
  abstract toString(options?: PrintOptions): string;

  is<T>(kind: ClassOf<T>): this is T {
    return this instanceof kind;
  }

  as<T>(kind: ClassOf<T>): T | null {
    return this instanceof kind ? this : null;
  }

  /** For debugging: logs this object and its text, then whatever it is called with. */
  get log(): (...data: unknown[]) => void {
    return console.log.bind(console, this, this.toString());
  }
}

export function isAlgNode(value: unknown): value is AlgNode {
  return value instanceof AlgNodeBase && value.kind !== 'alg';
}

export function withCharRange<T extends AlgNodeBase>(node: T, startCharIndex: number, endCharIndex: number): T {
  return Object.assign(node, { startCharIndex, endCharIndex } satisfies CharRange);
}

const warned = new Set<string>();

/** Writes a console warning the first time its text comes up. */
export function warnOnce(text: string): void {
  if (warned.has(text)) return;
  warned.add(text);
  console.warn(text);
}
