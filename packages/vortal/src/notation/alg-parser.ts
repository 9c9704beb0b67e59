/**
 * Reads the notation of the puzzle library: one scanner over the text, with one character of look-ahead.
 *
 * What a move such as "2R" or "M" turns is up to the puzzle it is done on. The app's other readers of move text take
 * some of these texts otherwise, so a text belongs to the reader it was written for.
 *
 * The node classes are handed in, because they read texts themselves and modules may not import each other in a circle.
 */
import type { Alg, AlgNode, Commutator, Conjugate, Grouping, LineComment, Move, Newline, Pause } from './alg.ts';
import { withCharRange } from './alg-node-base.ts';
import { QuantumMove, readQuantumMove } from './quantum-move.ts';

export interface NodeClasses {
  Alg: typeof Alg;
  Move: typeof Move;
  Grouping: typeof Grouping;
  Commutator: typeof Commutator;
  Conjugate: typeof Conjugate;
  Pause: typeof Pause;
  Newline: typeof Newline;
  LineComment: typeof LineComment;
}

/**
 * Each text gets a parser of its own, since the position and the collected NISS groupings belong
 * to a single reading.
 */
export const parseAlg = (text: string, classes: NodeClasses): Alg => new AlgParser(text, classes).parseAlg();
export const parseMove = (text: string, classes: NodeClasses): Move => new AlgParser(text, classes).parseMove();

/**
 * Digits count because layer numbers come first, as in "2-3Rw", and underscores because of
 * families such as "_SLASH_".
 */
const moveStart = /[_\dA-Za-z]/;
/**
 * The sticky flag makes a pattern match only at `lastIndex`, which #match sets. This pattern and
 * commentPattern can match nothing at all, so they never give null.
 */
const amountPattern = /(\d*)('?)/y;
const suffixPattern = /\+\+?|--?/y;
const commentPattern = /[^\n]*/y;
const tupleHeadPattern = /(-?\d+), ?/y;
const tupleTailPattern = /(-?\d+)\)/y;

class AlgParser {
  readonly #text: string;
  readonly #classes: NodeClasses;
  #position = 0;
  /** In the order in which they closed. */
  readonly #nissGroupings: Grouping[] = [];

  constructor(text: string, classes: NodeClasses) {
    this.#text = text;
    this.#classes = classes;
  }

  parseAlg(): Alg {
    const sequence = this.#readSequence('');
    if (this.#nissGroupings.length === 0) return sequence;
    // The group that closed last comes first. In "^(^(U ^(L)) R)" the groups close as L, U, R and
    // are appended as R, U, L, the order the printer expects when it folds them back into carets.
    const nodes = [...sequence.childAlgNodes(), ...this.#nissGroupings.reverse()];
    return withCharRange(new this.#classes.Alg(nodes), sequence.startCharIndex!, sequence.endCharIndex!);
  }

  parseMove(): Move {
    const move = this.#text.startsWith('/') ? this.#readSlash() : this.#readMove();
    // Anything left over is refused, even a trailing blank.
    if (this.#position !== this.#text.length) throw new Error('parsing unexpectedly ended early');
    return move;
  }

  /** Reads up to one of the stop characters, which it leaves, or to the end of the text when there are none. */
  #readSequence(stops: string): Alg {
    const { Alg, Newline, Pause } = this.#classes;
    const text = this.#text;
    const nodes: AlgNode[] = [];
    let start = this.#position;
    let end = start;
    /** Set after a unit that needs a blank before the next one. */
    let crowded = false;
    // The node is an argument, so it has been read completely before this runs and the position
    // already stands behind it.
    const add = (node: AlgNode, crowdsNext: boolean) => {
      nodes.push(node);
      crowded = crowdsNext;
      end = this.#position;
    };
    const checkCrowding = (index: number) => {
      if (crowded) throw new Error(`Unexpected character at index ${index}. Are you missing a space?`);
    };

    while (this.#position < text.length) {
      const index = this.#position;
      const character = text[index]!;
      // Stops are looked for before anything else. The second half of a bracket stops only at "]",
      // so the second comma in "[R, U, F]" is an unexpected character.
      if (stops.includes(character)) return withCharRange(new Alg(nodes), start, end);
      if (moveStart.test(character)) {
        // A digit also starts a move, which is why "R'2" ends up here and is refused at index 2.
        checkCrowding(index);
        add(this.#readMove(), true);
        continue;
      }
      // A single slash may follow a unit directly, as in "(1,0)/", so crowding is not checked, but
      // it does crowd what comes next: "/R" is refused.
      if (character === '/' && text[index + 1] !== '/') {
        add(this.#readSlash(), true);
        continue;
      }
      // The character is consumed here, so the readers called below start behind it and get
      // `index` for the start of their range.
      this.#position++;
      switch (character) {
        case ' ':
          crowded = false;
          if (nodes.length === 0) start = this.#position;
          break;
        case '\n':
          add(withCharRange(new Newline(), index, this.#position), false);
          break;
        case '(':
          checkCrowding(index);
          // The tuple goes first, because its opening would otherwise be read as a move. It gives
          // null only while nothing has been consumed, so the grouping can start from the same
          // position.
          add(this.#readSquare1Tuple(index) ?? this.#readGrouping(index), true);
          break;
        case '[':
          checkCrowding(index);
          add(this.#readBracket(index), true);
          break;
        case '.':
          checkCrowding(index);
          add(withCharRange(new Pause(), index, this.#position), true);
          break;
        case '/':
          checkCrowding(index);
          // The comment stops before the newline, which then becomes a node of its own.
          add(this.#readComment(index), false);
          break;
        case '^':
          // Does not go through `add`, so the crowding stays as it was: in "R^(U)F" the F is
          // refused on account of the R, while "R ^(U)F" is read.
          nodes.push(this.#readNissGroup());
          break;
        default:
          // Takes the whole code point, so that a character made of two units is not shown as half
          // of one.
          throw new Error(`Unexpected character: ${String.fromCodePoint(text.codePointAt(index)!)}`);
      }
    }
    if (stops) throw new Error('expected stopping');
    return withCharRange(new Alg(nodes), start, end);
  }

  #readGrouping(start: number): Grouping {
    const alg = this.#readSequence(')');
    // The sequence leaves its stop character in place, so the bracket is stepped over before the
    // amount is read.
    this.#position++;
    const grouping = new this.#classes.Grouping(alg, this.#readGroupingAmount());
    return withCharRange(grouping, start, this.#position);
  }

  #readSquare1Tuple(start: number): Grouping | null {
    const { Alg, Grouping, Move } = this.#classes;
    const topStart = this.#position;
    const top = this.#match(tupleHeadPattern);
    if (!top) return null;
    const bottomStart = this.#position;
    const bottom = this.#match(tupleTailPattern);
    // Once a number and a comma have matched there is no way back to a grouping, so "(1,  0)" with
    // two blanks fails here.
    if (!bottom) throw new Error('internal parsing error');
    const end = this.#position;
    // The tail match includes the closing bracket, hence `end - 1`. With "(1, -2)" starting at 5,
    // the moves span 6 to 7 and 9 to 11, and `end` is 12.
    const moves = [
      withCharRange(new Move(new QuantumMove('U_SQ_'), Number(top[1])), topStart, topStart + top[1]!.length),
      withCharRange(new Move(new QuantumMove('D_SQ_'), Number(bottom[1])), bottomStart, end - 1),
    ];
    return withCharRange(new Grouping(withCharRange(new Alg(moves), topStart, end - 1)), start, end);
  }

  #readBracket(start: number): Commutator | Conjugate | Grouping {
    const { Alg, Commutator, Conjugate, Grouping } = this.#classes;
    const A = this.#readSequence(',:');
    const Bracket = this.#text[this.#position++] === ',' ? Commutator : Conjugate;
    const B = this.#readSequence(']');
    const end = ++this.#position;
    const bracket = withCharRange(new Bracket(A, B), start, end);
    const amount = this.#readGroupingAmount();
    // An amount of 1 adds no wrapper, so "[R,U]1" and "[R, U]" build the same tree. Otherwise the
    // grouping's range takes in the amount, while the bracket's ends before it.
    if (amount === 1) return bracket;
    const grouping = new Grouping(withCharRange(new Alg([bracket]), start, end), amount);
    return withCharRange(grouping, start, this.#position);
  }

  /** Gives the pause that stands for the group; the group itself goes to the end of the whole alg. */
  #readNissGroup(): Pause {
    const { Grouping, Pause } = this.#classes;
    const next = this.#text[this.#position];
    if (next !== '(') throw new Error(`expected \`(\` while parsing, encountered ${next ?? 'the end'}`);
    this.#position++;
    const alg = this.#readSequence(')');
    this.#position++;
    const grouping = new Grouping(alg, -1);
    const pause = new Pause();
    // Both links are needed: the printer shows a caret group only if pause and grouping point at
    // each other.
    grouping.experimentalNISSPlaceholder = pause;
    pause.experimentalNISSGrouping = grouping;
    // Added after the inner sequence has been read, so nested groups are already in the list.
    this.#nissGroupings.push(grouping);
    return pause;
  }

  #readComment(start: number): LineComment {
    this.#position = start + 2;
    const [text] = this.#match(commentPattern)!;
    return withCharRange(new this.#classes.LineComment(text), start, this.#position);
  }

  #readSlash(): Move {
    const start = this.#position++;
    return withCharRange(new this.#classes.Move(new QuantumMove('_SLASH_')), start, this.#position);
  }

  #readMove(): Move {
    const start = this.#position;
    let { quantum, end } = readQuantumMove(this.#text, start);
    this.#position = end;
    let { amount, hasDigits } = this.#readAmount('An amount');
    const suffix = this.#match(suffixPattern)?.[0];
    if (suffix) {
      // "0'" gives -0, which is not less than 0, so it needs a check of its own.
      if (amount < 0 || Object.is(amount, -0)) throw new Error('uh-oh');
      const isPochmann = suffix.length === 2;
      if (isPochmann && amount !== 1) {
        throw new Error('Pochmann ++ or -- moves cannot have an amount other than 1.');
      }
      if (isPochmann && hasDigits) {
        throw new Error('Pochmann ++ or -- moves cannot have an amount written as a number.');
      }
      if (!isPochmann && !hasDigits) {
        throw new Error('Clock dial moves must have an amount written as a natural number followed by + or -.');
      }
      // The suffix moves into the family and its sign into the amount: "DL2-" becomes DL_PLUS_
      // with -2, and "R++" becomes R_PLUSPLUS_ with 1.
      quantum = quantum.modified({ family: quantum.family + (isPochmann ? '_PLUSPLUS_' : '_PLUS_') });
      if (suffix.startsWith('-')) amount = -amount;
    }
    return withCharRange(new this.#classes.Move(quantum, amount), start, this.#position);
  }

  #readGroupingAmount(): number {
    return this.#readAmount('An amount number').amount;
  }

  #readAmount(subject: string): { amount: number; hasDigits: boolean } {
    const start = this.#position;
    const [, digits, prime] = this.#match(amountPattern)!;
    if (digits!.startsWith('0') && digits !== '0') {
      throw new Error(`Error at char index ${start}: ${subject} can only start with 0 if it's exactly the digit 0.`);
    }
    // No digits mean 1, so a lone prime gives -1 and "3'" gives -3.
    const times = digits ? Number(digits) : 1;
    return { amount: prime ? -times : times, hasDigits: digits !== '' };
  }

  /** Matches at the current position and moves past what it found. */
  #match(pattern: RegExp): RegExpExecArray | null {
    // Set before each use, because the patterns are shared and an earlier match leaves its own
    // index behind. A failed match does not move the position, which lets the caller try something
    // else.
    pattern.lastIndex = this.#position;
    const match = pattern.exec(this.#text);
    if (match) this.#position += match[0].length;
    return match;
  }
}
