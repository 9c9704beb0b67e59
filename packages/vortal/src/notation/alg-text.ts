/**
 * The printed form of notation trees.
 *
 * A NISS group ("^(U)") is held as a pause where it was written and a grouping of amount -1 at the end of the alg.
 * The two print as one only while that is what reading the text again would build; after an inversion, an expansion
 * or a concat they stand elsewhere, and the pause and the grouping each print as themselves.
 */
import type { Alg, AlgNode, Grouping, Move } from './alg.ts';
import type { PrintOptions } from './alg-node-base.ts';

const clockSuffix = '_PLUS_';
const pochmannSuffix = '_PLUSPLUS_';

type ShownAtPause = ReadonlySet<AlgNode>;
const none: ShownAtPause = new Set();

export function algText(alg: Alg, options: PrintOptions = {}): string {
  const nodes = alg.childAlgNodes();
  const linked = groupsShownAtPauses(nodes);
  return sequenceText(nodes.slice(0, nodes.length - linked.size), options, linked);
}

export function nodeText(node: AlgNode, options: PrintOptions = {}, linked: ShownAtPause = none): string {
  switch (node.kind) {
    case 'move':
      return moveText(node, options);
    case 'grouping':
      return groupingText(node, options, linked);
    case 'commutator':
      return `[${innerText(node.A, options, linked)}, ${innerText(node.B, options, linked)}]`;
    case 'conjugate':
      return `[${innerText(node.A, options, linked)}: ${innerText(node.B, options, linked)}]`;
    case 'pause': {
      const grouping = node.experimentalNISSGrouping;
      return grouping && linked.has(grouping) ? `^(${innerText(grouping.alg, options, linked)})` : '.';
    }
    case 'newline':
      return '\n';
    case 'line-comment':
      return `//${node.text}`;
  }
}

function sequenceText(nodes: Iterable<AlgNode>, options: PrintOptions, linked: ShownAtPause): string {
  let text = '';
  let previous: AlgNode | undefined;
  for (const node of nodes) {
    if (previous) text += separator(previous, node);
    text += nodeText(node, options, linked);
    previous = node;
  }
  return text;
}

function separator(previous: AlgNode, node: AlgNode): string {
  if (previous.kind === 'newline' || node.kind === 'newline') return '';
  return previous.kind === 'line-comment' ? '\n' : ' ';
}

/** A sequence inside brackets. A comment at its end would swallow the closing bracket, so its line ends first. */
function innerText(alg: Alg, options: PrintOptions, linked: ShownAtPause): string {
  const nodes = alg.childAlgNodes();
  const text = sequenceText(nodes, options, linked);
  return nodes.at(-1)?.kind === 'line-comment' ? `${text}\n` : text;
}

function groupingText(grouping: Grouping, options: PrintOptions, linked: ShownAtPause): string {
  const tuple = options.notation === 'LGN' ? null : grouping.experimentalAsSquare1Tuple();
  if (tuple) return `(${tuple[0].amount}, ${tuple[1].amount})`;
  const [first, second] = grouping.alg.childAlgNodes();
  const hasOwnBrackets = !second && (first?.kind === 'commutator' || first?.kind === 'conjugate');
  const inner = innerText(grouping.alg, options, linked);
  return (hasOwnBrackets ? inner : `(${inner})`) + grouping.experimentalRepetitionSuffix;
}

function moveText(move: Move, options: PrintOptions): string {
  const { quantum, amount, family } = move;
  if (options.notation !== 'LGN' && family.endsWith('_')) {
    const times = Math.abs(amount);
    if (move.isSlash()) return '/';
    if (family.endsWith(clockSuffix)) {
      return `${quantum.toString().slice(0, -clockSuffix.length)}${times}${amount < 0 ? '-' : '+'}`;
    }
    if (family.endsWith(pochmannSuffix)) {
      const turned = quantum.toString().slice(0, -pochmannSuffix.length);
      return `${turned}${times === 1 ? '' : times}${amount < 0 ? '--' : '++'}`;
    }
  }
  return quantum.toString() + move.suffix;
}

/** The groupings at the end of a sequence that its text shows at their pauses. */
function groupsShownAtPauses(nodes: readonly AlgNode[]): ShownAtPause {
  let start = nodes.length;
  while (start > 0 && isLinkedBothWays(nodes[start - 1]!)) start--;
  while (start < nodes.length && !pausesCloseWith(nodes, start)) start++;
  const linked = nodes.slice(start) as Grouping[];
  if (linked.some((grouping) => grouping.amount !== -1)) throw new Error('Invalid NISS Grouping amount!');
  return new Set(linked);
}

const isLinkedBothWays = (node: AlgNode): boolean =>
  node.kind === 'grouping' && node.experimentalNISSPlaceholder?.experimentalNISSGrouping === node;

/** Whether reading the nodes before `start` with caret groups would close the alg with just the nodes from there on. */
function pausesCloseWith(nodes: readonly AlgNode[], start: number): boolean {
  const expected = new Set(nodes.slice(start));
  const opened = new Set<AlgNode>();
  let next = nodes.length - 1;

  const matches = (node: AlgNode): boolean => {
    switch (node.kind) {
      case 'pause': {
        const grouping = node.experimentalNISSGrouping;
        if (!grouping || !expected.has(grouping)) return true;
        if (opened.has(grouping) || grouping.experimentalNISSPlaceholder !== node) return false;
        opened.add(grouping);
        return allMatch(grouping.alg) && nodes[next--] === grouping;
      }
      case 'grouping':
        return allMatch(node.alg);
      case 'commutator':
      case 'conjugate':
        return allMatch(node.A) && allMatch(node.B);
      default:
        return true;
    }
  };
  const allMatch = (alg: Alg): boolean => {
    for (const node of alg.childAlgNodes()) if (!matches(node)) return false;
    return true;
  };

  return nodes.slice(0, start).every(matches) && next === start - 1;
}
