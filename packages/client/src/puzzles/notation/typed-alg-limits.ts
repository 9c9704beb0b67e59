/**
 * Limits on a sequence that somebody typed. Each is tested before the step that it protects: length and nesting
 * before parsing, weight before expanding, so that "((R)999)999" costs no more than reading it.
 */
import { Alg, type AlgNode } from '@tavrinel/vortal/notation/alg.ts';

const maxLength = 16384;
const maxNesting = 32;
const maxWeight = 4096;

function checkNesting(text: string): void {
  let depth = 0;
  for (const [bracket] of text.replace(/\/\/[^\n]*/g, '').matchAll(/[()[\]]/g)) {
    depth += bracket === '(' || bracket === '[' ? 1 : -1;
    if (depth > maxNesting) throw new Error('Algorithm nesting is too deep');
  }
}

function contentWeight(node: AlgNode): number {
  switch (node.kind) {
    case 'move':
      return Math.abs(node.amount);
    case 'grouping':
      return (1 + algExpansionWeight(node.alg)) * Math.abs(node.amount);
    case 'commutator':
      return 2 * (algExpansionWeight(node.A) + algExpansionWeight(node.B));
    case 'conjugate':
      return 2 * algExpansionWeight(node.A) + algExpansionWeight(node.B);
    default:
      return 0;
  }
}

function algExpansionWeight(alg: Alg): number {
  let weight = 0;
  for (const node of alg.childAlgNodes()) {
    weight += 1 + contentWeight(node);
    if (!(weight <= maxWeight)) throw new Error('Algorithm expansion is too large');
  }
  return weight;
}

export function parseWithinLimits(text: string): Alg {
  if (text.length > maxLength) throw new Error('Algorithm is too long');
  checkNesting(text);
  const alg = new Alg(text);
  algExpansionWeight(alg);
  return alg;
}
