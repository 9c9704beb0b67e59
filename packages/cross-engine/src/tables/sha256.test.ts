/*
 * Compares sha256 with Node's own digest at lengths around the padding's limit: 55 bytes need one
 * last block, 56 need two.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { sha256 } from './sha256.ts';

test.each([0, 55, 56, 64, 1000])('the digest of %i bytes is the standard one', (length) => {
  const bytes = Uint8Array.from({ length }, (_, i) => i * 31);
  expect([...sha256(bytes)]).toEqual([...createHash('sha256').update(bytes).digest()]);
});
