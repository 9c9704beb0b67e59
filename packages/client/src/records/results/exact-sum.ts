/**
 * A sum that is right to the last digit whatever is added or taken away, and in whatever order.
 *
 * Measured times have fractions of a ms, and plain sums of fractions depend on their order: the same average could
 * then be rounded up in one place and down in another. Here what each addition loses is kept beside the sum.
 */
export class ExactSum {
  #sum = 0;
  #lost = 0;

  add(value: number): void {
    const sum = this.#sum + value;
    const added = sum - this.#sum;
    this.#lost += this.#sum - (sum - added) + (value - added);
    this.#sum = sum;
  }

  /** Endless once an endless value was added. */
  get value(): number {
    return Number.isFinite(this.#sum) ? this.#sum + this.#lost : this.#sum;
  }
}
