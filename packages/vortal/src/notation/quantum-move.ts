/** What a move turns, without how far: a family such as "R" or "Rw", and the layers when they are named. */
const maxInt = 2 ** 31 - 1;

export interface QuantumMoveFields {
  family?: string;
  innerLayer?: number;
  outerLayer?: number;
}

const isLayer = (layer: number) => Number.isInteger(layer) && layer >= 1 && layer <= maxInt;

export class QuantumMove {
  readonly family: string;
  readonly innerLayer: number | null;
  readonly outerLayer: number | null;

  constructor(family: string, innerLayer?: number | null, outerLayer?: number | null) {
    this.family = family;
    this.innerLayer = innerLayer ?? null;
    this.outerLayer = outerLayer ?? null;
    if (this.innerLayer !== null && !isLayer(this.innerLayer)) {
      throw new Error('QuantumMove inner layer must be a positive integer below 2^31 - 1.');
    }
    if (this.outerLayer !== null) {
      if (!isLayer(this.outerLayer)) {
        throw new Error('QuantumMove outer layer must be a positive integer below 2^31 - 1.');
      }
      if (this.innerLayer === null) throw new Error('QuantumMove with an outer layer must have an inner layer');
      if (this.innerLayer <= this.outerLayer) {
        throw new Error('QuantumMove outer layer must be smaller than inner layer.');
      }
    }
    Object.freeze(this);
  }

  static fromString(text: string): QuantumMove {
    const { quantum, end } = readQuantumMove(text, 0);
    if (end !== text.length) throw new Error('parsing unexpectedly ended early');
    return quantum;
  }

  /** A copy with the given fields replaced; a layer cannot be taken away this way. */
  modified(fields: QuantumMoveFields): QuantumMove {
    return new QuantumMove(
      fields.family ?? this.family,
      fields.innerLayer ?? this.innerLayer,
      fields.outerLayer ?? this.outerLayer,
    );
  }

  isIdentical(other: QuantumMove): boolean {
    return this.family === other.family && this.innerLayer === other.innerLayer && this.outerLayer === other.outerLayer;
  }

  experimentalExpand(): never {
    throw new Error('experimentalExpand() cannot be called on a `QuantumMove` directly.');
  }

  toString(): string {
    if (this.innerLayer === null) return this.family;
    if (this.outerLayer === null) return `${this.innerLayer}${this.family}`;
    return `${this.outerLayer}-${this.innerLayer}${this.family}`;
  }
}

const layerOf = (digits: string | undefined) => (digits ? Number(digits) : null);

const quantumPattern = /(?:(?:([1-9]\d*)-)?([1-9]\d*))?([A-Za-z_]+)/y;

/** Reads the quantum that stands at `start`, and tells where it ends. */
export function readQuantumMove(text: string, start: number): { quantum: QuantumMove; end: number } {
  quantumPattern.lastIndex = start;
  const match = quantumPattern.exec(text);
  if (!match) throw new Error('internal parsing error');
  const [whole, outerLayer, innerLayer, family] = match;
  return {
    quantum: new QuantumMove(family!, layerOf(innerLayer), layerOf(outerLayer)),
    end: start + whole.length,
  };
}

/** A quantum move or an alg, and how many times it is done. */
export class QuantumWithAmount<Quantum extends { isIdentical(other: Quantum): boolean }> {
  readonly quantum: Quantum;
  readonly amount: number;

  constructor(quantum: Quantum, amount = 1) {
    if (!Number.isInteger(amount) || amount < -maxInt - 1 || amount > maxInt) {
      throw new Error('AlgNode amount absolute value must be a non-negative integer below 2^31 - 1.');
    }
    this.quantum = quantum;
    this.amount = amount + 0; // "R0'" would otherwise hold a negative zero
  }

  get suffix(): string {
    return amountSuffix(this.amount);
  }

  isIdentical(other: QuantumWithAmount<Quantum>): boolean {
    return this.amount === other.amount && this.quantum.isIdentical(other.quantum);
  }
}

/** How an amount is written after a move or a group: "", "2", "'", "2'". */
export function amountSuffix(amount: number): string {
  const times = Math.abs(amount);
  return (times === 1 ? '' : String(times)) + (amount < 0 ? "'" : '');
}
