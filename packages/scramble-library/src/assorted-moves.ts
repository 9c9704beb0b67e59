/** Random-move scrambles of puzzles and notations that need rules of their own. */

import {
  clockAmounts,
  clockScripts,
  clockTemplates,
  dialSteps,
  type MoveGraph,
  moveGraphs,
  wordyMoves,
  wordySuffixes,
} from './assorted-move-tables.ts';
import { bicube, yj4x4 } from './bandaged-moves.ts';
import type { LibraryContext } from './context.ts';
import { skewbDiamondScramble } from './polyhedra/poly-scrambler.ts';
import { minxSuffixes } from './random-move-tables.ts';
import { registerSquare1Moves } from './square1/moves.ts';

/** Marks a clockwise move, so that all moves of a line are equally wide while tips are fitted in. */
const clockwise = '!';
/**
 * Two characters, a backslash and the letter n, not a real newline. Every multi-line scramble
 * below uses it as its line end or joiner.
 */
const lineBreak = '\\n';

/**
 * The scramblers are function declarations inside this one: hoisting lets the registrations name
 * them before they appear, and all of them draw from this context's random source.
 */
export function register(context: LibraryContext): void {
  const { random, scrMgr } = context;
  const { rn, rndEl, rndProb, rndPerm } = random;
  const { reg, mega, formatScramble } = scrMgr;

  reg('444yj', (_type, length) => yj4x4(random, length));
  reg('bic', (_type, length) => bicube(random, length));

  reg('15p', (_type, length) => do15puzzle(false, length));
  reg('15pm', (_type, length) => do15puzzle(true, length));
  reg('15pat', (_type, length) => do15puzzle(false, length, true));

  for (const [type, template] of Object.entries(clockTemplates)) reg(type, () => fillClock(template));
  reg('clk', () => clockScript(clockScripts.clk!));
  reg('clkc', conciseClock);
  reg('clke', () => clockScript(clockScripts.clke!));

  reg('giga', (_type, length) => gigascramble(length));
  reg('mgmo', (_type, length) => adjScramble(moveGraphs.mgmo!, length));
  reg('mgmp', (_type, length) => pochscramble(length));
  reg('mgmc', (_type, length) => carrotscramble(length));
  reg('mgms2l', (_type, length) => adjScramble(moveGraphs.mgms2l!, length));
  reg('klmp', (_type, length) => pochscramble(length));
  reg(['heli', 'helicv'], (type, length) => adjScramble(moveGraphs[type]!, length));
  reg('heli2x2', (_type, length) => helicopter2x2(length));
  reg('heli2x2g', (_type, length) => groupedHelicopter2x2(length));
  reg('redi', (_type, length) => adjScramble(moveGraphs.redi!, length));
  reg('redim', (_type, length) => moyuRedi(length));
  // The suffix for a clockwise turn is a visible mark instead of nothing, because addPyrTips cuts
  // moves off by character count: letter, mark and space make 3.
  reg('pyrm', (_type, length) =>
    addPyrTips(
      mega(
        ['U', 'L', 'R', 'B'].map((axis) => [axis]),
        [clockwise, "'"],
        length,
      ),
      3,
    ),
  );
  reg('prcp', (_type, length) => pochscramble(length));
  // Here a move takes 4 characters with its space. The moves U!, L!, R! and B! carry the mark in
  // their own names too, which makes them as wide as Uw.
  reg('mpyr', (_type, length) => addPyrTips(adjScramble(moveGraphs.mpyr!, length), 4));
  reg('r3', (_type, length) => relay('333', length));
  reg('r3ni', (_type, length) => relay('333ni', length));
  registerSquare1Moves(context);
  reg('ctico', (_type, length) => adjScramble(moveGraphs.ctico!, length));
  reg('dmdso', () => skewbDiamondScramble(random));
  reg('-1', (_type, length = 0) => {
    const noise = Array.from({ length }, () => String.fromCharCode(rn(224) + 32)).join('');
    return `${noise}Error: subscript out of range`;
  });
  reg('333noob', (_type, length) => {
    const text = mega(wordyMoves, wordySuffixes, length);
    // Only the first t is replaced, so just the opening word gets a capital. An empty scramble is
    // returned as it is, without a full stop.
    return text && `${text.replace('t', 'T').slice(0, -2)}.`;
  });
  reg('lol', (_type, length) => mega([['L'], ['O']], undefined, length).replaceAll(' ', ''));

  /** A move stays blocked until one that it does not commute with has been made. */
  function adjScramble({ moves, allows, suffixes, weights }: MoveGraph, length = 0): string {
    // Bit i is set while moves[i] may not be drawn.
    let blocked = 0;
    return Array.from({ length }, () => {
      let move: number;
      do move = weights ? rndProb(weights) : rn(moves.length);
      while ((blocked >> move) & 1);
      // The move's own bit is set last, so a move that lists itself, as in ctico, is still
      // blocked. In redi, L then R leaves 3; F then clears both bits and sets its own, giving 4.
      // The row just cleared leaves another move free, so the redraw above can end.
      blocked = (blocked & ~allows[move]!) | (1 << move);
      return moves[move]! + rndEl(suffixes);
    }).join(' ');
  }

  /** Puts up to four tips in the place of as many last moves, each `width` letters wide. */
  function addPyrTips(moves: string, width: number): string {
    const tips = [...'ulrb'].flatMap((tip) => {
      const way = rn(3);
      return way === 0 ? [] : [tip + (way === 1 ? clockwise : "'")];
    });
    // Two tips at width 3 remove 6 characters, the last two moves. The marks must still be in the
    // text here and are stripped only afterwards; with more tips than moves the body is empty.
    const body = moves.slice(0, Math.max(0, moves.length - tips.length * width));
    return `${body} ${tips.map((tip) => `${tip} `).join('')}`.replaceAll(clockwise, '');
  }

  /** Lines of ten moves, R and D in turn; U follows the last D. */
  function pochscramble(length = 0): string {
    return tens(length, () => {
      let text = '  ';
      let direction = '';
      for (let i = 0; i < 10; i++) {
        direction = rndEl(['++', '--']);
        text += `${i % 2 ? 'D' : 'R'}${direction} `;
      }
      // After ten rounds direction holds the sign of the last D. The tilde stands where the
      // apostrophe would, so lines stay equally wide.
      return `${text}U${direction === '--' ? "'" : '~'}${lineBreak}`;
    });
  }

  function carrotscramble(length = 0): string {
    return tens(length, () => {
      let text = ' ';
      for (let i = 0; i < 5; i++) text += `${rndEl(['+', '-'])}${rndEl(['+', '-'])} `;
      // Each sign counts as one move, so five pairs make the ten that tens expects. The ending
      // tested is the second sign of the last pair.
      return `${text}U${text.endsWith('- ') ? "'" : '~'}${lineBreak}`;
    });
  }

  function gigascramble(length = 0): string {
    return tens(length, () => {
      let text = '  ';
      for (let i = 0; i < 10; i++) text += `${(i % 2 ? 'Dd' : 'Rr')[rn(2)]}${rndEl(['+ ', '++', '- ', '--'])} `;
      return `${text}y${rndEl(minxSuffixes).padEnd(2, '~')}${lineBreak}`;
    });
  }

  function fillClock(template: string): string {
    let text = template;
    // A string pattern replaces only the first question mark, so the amounts fill the template
    // from left to right.
    for (let i = 0; i < 14; i++) text = text.replace('?', rndEl(clockAmounts));
    // These marks are what the 14 amounts left over. The clkwca template has none left, so this
    // loop changes nothing there.
    for (const pin of ['UR', 'DR', 'DL', 'UL']) text = text.replace('?', rndEl(['', ` ${pin}`]));
    return text;
  }

  function clockScript(script: readonly string[]): string {
    const pin = () => rndEl(['U', 'd']);
    return script
      .map((line) => {
        const steps = line.split(' ').map((step) => {
          const dial = step[2]!;
          // A step is two pin letters and a dial: UUu may become "UU u+3 ". The five spaces for a
          // dash match the width of a dial with its amount.
          return step.slice(0, 2) + (dial === '-' ? '     ' : ` ${dial}${rndEl(dialSteps)} `);
        });
        return steps.join('') + pin() + pin();
      })
      .join(lineBreak);
  }

  function conciseClock(): string {
    // Runs from -5 to 6, one value for each of the twelve hours.
    const amount = () => rn(12) - 5;
    let text = '';
    for (let i = 0; i < 4; i++) text += `(${amount()}, ${amount()}) / `;
    for (let i = 0; i < 6; i++) text += `(${amount()}) / `;
    for (let i = 0; i < 4; i++) text += rndEl(['d', 'U']);
    return text;
  }

  /** Walks the blank about the board; tiles are named by the way they move, or mirrored by the blank's. */
  function do15puzzle(mirrored: boolean, length = 0, arrows = false): string {
    // Opposite steps have indices that add up to 3. Both the test against undoing a step and the
    // naming of tiles rely on this order.
    const steps = [
      [0, -1],
      [1, 0],
      [-1, 0],
      [0, 1],
    ] as const;
    const names = arrows ? '￪￩￫￬' : 'ULRD';
    // x counts columns from the right and y rows from the top, so the blank starts at the lower
    // right.
    let x = 0;
    let y = 3;
    const runs: { step: number; count: number }[] = [];
    for (let made = 0; made < length; ) {
      const step = rn(4);
      const nextX = x + steps[step]![0];
      const nextY = y + steps[step]![1];
      const last = runs.at(-1);
      // A step off the board or straight back is redrawn without being counted, so exactly length
      // steps are made.
      if (nextX < 0 || nextX > 3 || nextY < 0 || nextY > 3 || (last && last.step + step === 3)) continue;
      x = nextX;
      y = nextY;
      if (last?.step === step) last.count++;
      else runs.push({ step, count: 1 });
      made++;
    }
    return runs
      .map(({ step, count }) => {
        // A tile moves against the blank: for step 0 the blank goes up, which gives U when
        // mirrored and D otherwise.
        const name = names[mirrored ? step : 3 - step]!;
        return arrows ? `${name}${count > 1 ? count : ''} ` : `${name} `.repeat(count);
      })
      .join('');
  }

  function helicopter2x2(length?: number): string {
    return adjScramble(moveGraphs.heli2x2!, length)
      .split(' ')
      .map((move) => {
        // The graph adds no suffixes, so the name's length decides: corners (three letters) get
        // two directions, faces (one letter) also a half turn, edges (two letters) nothing.
        if (move.length === 3) return move + rndEl(['', "'"]);
        return move.length === 1 ? move + rndEl(['', "'", '2']) : move;
      })
      .join(' ');
  }

  /** Each line turns faces, then corners, then edges: moves of one kind that can be made in any order. */
  function groupedHelicopter2x2(length = 0): string {
    const corners = ['UFR', 'UFL', 'UBL', 'UBR', 'DFR', 'DFL', 'DBL', 'DBR'];
    const edges = ['UF', 'UL', 'UB', 'UR', 'FR', 'FL', 'BL', 'BR', 'DF', 'DL', 'DB', 'DR'];
    // Takes the first count entries of a shuffled order and sorts them, so the names come out in
    // list order. slice copies, so the caller's array is not reordered.
    const some = (names: readonly string[], order: readonly number[], count: number) =>
      order
        .slice(0, count)
        .sort((a, b) => a - b)
        .map((i) => names[i]!);
    let lastFace = -1;
    const lines = Array.from({ length }, () => {
      let faces: number[];
      // Redrawn so that a line never begins with the face that ended the faces of the line before.
      do faces = rndPerm(3);
      while (faces[0] === lastFace);
      lastFace = faces[2]!;
      const turnedCorners = some(corners, rndPerm(8), 4);
      const edgeOrder = rndPerm(12);
      const turnedEdges = some(edges, edgeOrder, 6 + rn(2));
      return [
        ...faces.map((face) => 'URF'[face]! + rndEl([' ', '2', "'"])),
        '',
        ...turnedCorners.map((corner) => corner + rndEl([' ', "'"])),
        '',
        ...turnedEdges,
      ].join(' ');
    });
    const width = Math.max(0, ...lines.map((line) => line.length));
    // A line has 6 or 7 edges, so the shorter ones are filled up with three tildes.
    return lines.map((line) => line.padEnd(width, '~')).join(lineBreak);
  }

  // length counts groups of 3 to 5 moves, not single moves.
  function moyuRedi(length = 0): string {
    return Array.from({ length }, () => mega([['R'], ['L']], ['', "'"], 3 + rn(3))).join(' x ');
  }

  function relay(type: string, length = 0): string {
    // The escaped dollar sign keeps a literal placeholder: for type 333 the first line is "1)
    // ${333}", which is handed to formatScramble.
    return formatScramble(Array.from({ length }, (_, i) => `${i + 1}) \${${type}}`).join(lineBreak));
  }
}

/** As many lines of ten moves as hold this many. */
function tens(length: number, line: () => string): string {
  // A length of 25 gives 3 full lines, hence 30 moves; 0 gives an empty string. Nothing is put
  // between lines because each brings its own line end.
  return Array.from({ length: Math.ceil(length / 10) }, line).join('');
}
