import { MoveToken } from './move-notation.ts';

const signedAmount = ({ reverse, times }: MoveToken): number => (reverse ? -times : times);

/** The turns made since the last setup, with neighbours of one sign merged. */
export class MoveHistory {
  readonly list: MoveToken[] = [];
  readonly redoStack: MoveToken[] = [];
  /** The text of the last setup. */
  init = '';

  /** Every turn with a blank before it. */
  get exp(): string {
    return this.list.map(({ value }) => ` ${value}`).join('');
  }

  get last(): MoveToken | undefined {
    return this.list.at(-1);
  }

  get length(): number {
    return this.list.length;
  }

  /** Without the turns of the whole cube. */
  get moves(): number {
    return this.list.filter(({ sign }) => !/^[xyz]$/.test(sign)).length;
  }

  record(token: MoveToken): void {
    const before = this.last?.sign === token.sign ? this.list.pop() : undefined;
    const amount = (signedAmount(token) + (before ? signedAmount(before) : 0)) % 4;
    if (amount !== 0) this.list.push(new MoveToken(token.sign, amount < 0, Math.abs(amount)));
  }

  clear(): void {
    this.list.length = 0;
    this.redoStack.length = 0;
    this.init = '';
  }
}
