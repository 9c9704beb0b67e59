/** Binomial coefficients: `Cnk[n][k]`, 0 for k above n. */
export const Cnk: readonly (readonly number[])[] = (() => {
  const rows = [[1, ...Array<number>(32).fill(0)]];
  // Column 0 has no left neighbour, so `?? 0` keeps it at 1.
  for (let n = 1; n <= 24; n++) rows.push(rows[n - 1]!.map((above, k, row) => above + (row[k - 1] ?? 0)));
  return rows;
})();

export function bitCount(bits: number): number {
  let count = 0;
  // Each pass clears the lowest set bit: 12 becomes 8, then 0, so the count is 2.
  for (let rest = bits; rest; rest &= rest - 1) count++;
  return count;
}

/** Writes the permutation of a lexicographic rank. */
export function setNPerm(list: Uint8Array, rank: number, size: number): Uint8Array {
  const left = Array.from({ length: size }, (_, value) => value);
  const digits = Array.from({ length: size }, () => 0);
  let rest = rank;
  // The last place has base 1, the one before it 2, and so on: rank 3 of size 3 gives digits 1, 1,
  // 0.
  for (let i = size - 1; i >= 0; i--) {
    digits[i] = rest % (size - i);
    rest = Math.floor(rest / (size - i));
  }
  // A digit indexes the values still unused, so 1, 1, 0 picks 1, 2, 0.
  digits.forEach((digit, i) => {
    list[i] = left.splice(digit, 1)[0]!;
  });
  return list;
}
