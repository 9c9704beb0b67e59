/*
 * Checks the notation reader through Alg, Move and QuantumMove, first with tables of accepted and
 * refused texts, then for the places of nodes, then with thousands of generated texts. Accepted
 * texts are printed and read again, so the printer is tested along with the reader. The two random
 * tests draw on the same table of text pieces with fixed seeds. One nests well-formed units and
 * then reworks the trees, while the other strings pieces together blindly and takes a refusal as a
 * valid outcome.
 */
import { describe, expect, it } from 'vitest';
import { Alg, type AlgNode, Move, QuantumMove } from './alg.ts';

/** A small generator of numbers, so that a failing text comes up again. */
function randomFrom(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    // Math.imul keeps the low 32 bits exact, where a plain product could outgrow the precision of
    // a number. The mask keeps the state from going negative.
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
    // The low bits of such a generator repeat after few steps, so they are dropped before the
    // remainder is taken.
    return (state >>> 8) % below;
  };
}

/**
 * The last row uses names that plain objects inherit, which would trip up a lookup of families in
 * an object.
 */
const normalForms: [text: string, normal: string][] = [
  ['', ''],
  ['   ', ''],
  ["R  U2 R1 F2' D0 B0'", "R U2 R F2' D0 B0"],
  ["3Rw2' 2-3Rw 2R", "3Rw2' 2-3Rw 2R"],
  ['UR3+ UR1+ DL2- y2 ALL0+', 'UR3+ UR1+ DL2- y2 ALL0+'],
  ['R++ D-- 2R++', 'R++ D-- 2R++'],
  ['(1,0)/ (-3, 02) / (0,0)/', '(1, 0) / (-3, 2) / (0, 0) /'],
  ["(R U)2' (R)1 (R U)0 ()", "(R U)2' (R) (R U)0 ()"],
  ['(U_SQ_ D_SQ_3) (U_SQ_ D_SQ_3)2', '(1, 3) (U_SQ_ D_SQ_3)2'],
  ["[R,U]2 [R: U]' [[R,U]1: F]0", "[R, U]2 [R: U]' [[R, U]: F]0"],
  ['R // one\n\n//two\nU . . //', 'R // one\n\n//two\nU . . //'],
  ['(R //inside\n) U', '(R //inside\n) U'],
  ['R ^(U)F', 'R ^(U) F'],
  ['^(^(U ^(L)) R) [^(D), B] ^()', '^(^(U ^(L)) R) [^(D), B] ^()'],
  ['constructor __proto__2', 'constructor __proto__2'],
];

it.each(normalForms)('reads %j and prints it as %j', (text, normal) => {
  const alg = Alg.fromString(text);
  expect(alg.toString()).toBe(normal);
  // Equal text is not enough: the normal form must also build the same tree as the looser text.
  expect(Alg.fromString(normal).isIdentical(alg)).toBe(true);
});

const refused: [text: string, message: string][] = [
  ["R'2", 'Unexpected character at index 2. Are you missing a space?'],
  ["(R U)'2", 'Unexpected character at index 6. Are you missing a space?'],
  ['(1, 0)2', 'Unexpected character at index 6. Are you missing a space?'],
  ['R^(U)F', 'Unexpected character at index 5. Are you missing a space?'],
  ['R//comment', 'Unexpected character at index 1. Are you missing a space?'],
  ['/R', 'Unexpected character at index 1. Are you missing a space?'],
  ['..', 'Unexpected character at index 1. Are you missing a space?'],
  ['U R02', "Error at char index 3: An amount can only start with 0 if it's exactly the digit 0."],
  ['(R)02', "Error at char index 3: An amount number can only start with 0 if it's exactly the digit 0."],
  ["R'+", 'uh-oh'],
  ['R2++', 'Pochmann ++ or -- moves cannot have an amount other than 1.'],
  ['R1++', 'Pochmann ++ or -- moves cannot have an amount written as a number.'],
  ['UR+', 'Clock dial moves must have an amount written as a natural number followed by + or -.'],
  ['2-R', 'internal parsing error'],
  ['0R', 'internal parsing error'],
  ['(1,  0)', 'internal parsing error'],
  ['[R, U, F]', 'Unexpected character: ,'],
  ['R\tU', 'Unexpected character: \t'],
  ['R ’', 'Unexpected character: ’'],
  ['(R U', 'expected stopping'],
  ['[R, U', 'expected stopping'],
  ['^R', 'expected `(` while parsing, encountered R'],
  ['//x\r\nR', 'LineComment cannot contain newline'],
  ['2-2R', 'QuantumMove outer layer must be smaller than inner layer.'],
  ['9999999999R', 'QuantumMove inner layer must be a positive integer below 2^31 - 1.'],
  ['R2147483648', 'AlgNode amount absolute value must be a non-negative integer below 2^31 - 1.'],
];

it.each(refused)('refuses %j', (text, message) => {
  // Given an Error, toThrow compares the whole message; a bare string would pass as a mere part of
  // it.
  expect(() => new Alg(text)).toThrow(new Error(message));
});

it('reads single moves and quantums, and nothing after them', () => {
  expect(new Move("R2'").amount).toBe(-2);
  expect(new Move('/').family).toBe('_SLASH_');
  expect(new Move('R', 0).toString()).toBe('R0');
  expect(() => Move.fromString('R U')).toThrow('parsing unexpectedly ended early');
  // With an amount passed separately, the text may hold only the quantum, so the 2 is left over.
  expect(() => new Move('R2', 1)).toThrow('parsing unexpectedly ended early');
  // The constructor takes the inner layer before the outer one, the reverse of the written order.
  expect(QuantumMove.fromString('2-3Rw')).toEqual(new QuantumMove('Rw', 3, 2));
});

it('marks where each node stands', () => {
  const text = " R2' (1, -2) [R, U]2 ^(F)  // end\n.";
  const alg = Alg.fromString(text);
  const placed = (node: Alg | AlgNode) => text.slice(node.startCharIndex, node.endCharIndex);
  const nodes = [...alg.childAlgNodes()];
  // The nulls are the pause of `^(F)` and its grouping, which is moved to the end; neither is
  // given a range.
  expect(nodes.map((node) => (node.startCharIndex === undefined ? null : placed(node)))).toEqual([
    "R2'",
    '(1, -2)',
    '[R, U]2',
    null,
    '// end',
    '\n',
    '.',
    null,
  ]);
  expect(placed(alg)).toBe(text.slice(1));
  // An inverted node keeps the range of the node it came from.
  expect(placed(nodes[0]!.invert())).toBe("R2'");
  const tuple = nodes[1]!.kind === 'grouping' ? nodes[1]!.alg : new Alg();
  expect([tuple, ...tuple.childAlgNodes()].map(placed)).toEqual(['1, -2', '1', '-2']);
});

describe('random texts', () => {
  const pieces =
    "R|U2'|Rw|3Fw0|2-3l'|UR3+|DL0-|R++|D--|/|(1, 0)|(-3,2)|.|//note|///|\n|(|(|)|)2|)'|)0|[|[|,|:|]|]2'|]|^(|^(|'|2|-| ".split(
      '|',
    );

  function randomText(random: (below: number) => number, depth: number): string {
    const part = () => (depth > 0 ? randomText(random, depth - 1) : 'F');
    // The empty amount is listed twice, so a third of the draws have none.
    const amount = () => ['', '', '2', "'", "3'", '0'][random(6)];
    const units = Array.from({ length: random(4) }, () => {
      const kind = random(10);
      // Never a lone bracket inside: its parentheses are not printed.
      if (kind === 0) return `(${part()} F)${amount()}`;
      if (kind === 1) return `[${part()}, ${part()}]${amount()}`;
      if (kind === 2) return `[${part()}:${part()}]${amount()}`;
      if (kind < 5) return `^(${part()})`;
      // The comment brings its own newline, or it would swallow the brackets that close after it.
      if (kind === 5) return '//note\n';
      // The first 13 pieces, up to the lone dot, are complete units; later ones are comments,
      // loose brackets and signs.
      return pieces[random(13)];
    });
    return units.join(' ');
  }

  it('print to a normal form that reads back to an equal tree, whatever was done to the tree', () => {
    const random = randomFrom(7);
    for (let i = 0; i < 2000; i++) {
      const alg = Alg.fromString(randomText(random, 3));
      const other = Alg.fromString(randomText(random, 1));
      const text = alg.toString();
      expect(Alg.fromString(text).isIdentical(alg), text).toBe(true);
      for (const made of [alg.invert(), alg.expand({ depth: 1 }), alg.expand(), alg.concat(other), alg.simplify()]) {
        // Only the moves are compared here, because a reworked tree may print a caret group as a
        // plain pause and grouping, whose link cannot be read back.
        const turns = (from: Alg) => Array.from(from.experimentalLeafMoves(), String).join(' ');
        expect(turns(Alg.fromString(made.toString())), made.toString()).toBe(turns(made));
      }
    }
  });

  it('are either refused or read back from their normal form', () => {
    const random = randomFrom(11);
    for (let i = 0; i < 20000; i++) {
      const text = Array.from({ length: random(9) }, () => pieces[random(pieces.length)]).join(random(2) ? ' ' : '');
      let alg: Alg;
      try {
        alg = new Alg(text);
      } catch (error) {
        // Only a plain Error counts as a refusal. A TypeError or RangeError would come from a slip
        // in the reader.
        expect((error as Error).constructor, text).toBe(Error);
        continue;
      }
      // Stands outside the try, so that a normal form that is refused fails the test.
      expect(new Alg(alg.toString()).isIdentical(alg), text).toBe(true);
    }
  });
});
