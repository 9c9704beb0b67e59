/*
 * Checks the answering functions of both workers directly, without starting a worker. The tests
 * share one library, so the seed and colours set in the last one stay set for whatever is added
 * after it.
 */
import { expect, test } from 'vitest';
import { createWholeLibrary } from '../whole-library.ts';
import { answerCommand } from './library-commands.ts';
import { answerRequest, type ScramblerWorkerRequest } from './scrambler-requests.ts';

const library = createWholeLibrary();
// Never gives a scramble, which drives `generate` through all of its calls to the timeout error.
library.context.scrMgr.reg('silent', () => undefined);

test.each<[ScramblerWorkerRequest, object]>([
  [{ key: 'blank', scramble: 'R' }, { result: 'N/A' }],
  [{ key: 'r234', length: 0 }, { result: expect.stringMatching(/^2\) [^\\]+\n3\) .+\n4\) .*\S$/) }],
  [{ key: 'constructor' }, { error: 'unknown scramble key: constructor' }],
  [{ key: 'silent' }, { error: 'scramble timed out for key: silent' }],
  [{ key: 'sq1pll', state: 99 }, { error: 'no such case: 99' }],
  [{ op: 'solve', key: '333' }, { error: 'no solver for key: 333' }],
  [{ op: 'solve', key: '__proto__' }, { error: 'no solver for key: __proto__' }],
  [{}, { error: 'unknown scramble key: undefined' }],
])('the scrambler worker answers %j', (request, reply) => {
  expect(answerRequest(library.context, { id: 7, ...request })).toEqual({ id: 7, ...reply });
});

// A solution undoes its scramble: for `u2 l r' b b'` the two b turns cancel, and `l' r u` remains,
// since one more `u` completes the three turns that `u2` began.
test.each([
  ['sqrs', '(1,0) / / (-1,0)', ''],
  ['sqrs', '( 13 , 0 ) (+1,0)', '(-1,0)'],
  ['sqrs', '(2,0)', '(-2,0)'],
  ['sqrs', '/', '/'],
  ['sqrs', '(5,4)/ (1,1)/', 'sq1 solveScramble: no solution found'],
  ['mpyrso', ' \t', ''],
  ['mpyrso', "u2 l\tr'  b b'", "l' r u"],
  ['mpyrso', "Rw l2'", "Rw' l'"],
  ['mpyrso', 'Uw2', 'unknown mpyr token: Uw2'],
  ['mpyrso', "l'2", "unknown mpyr token: l'2"],
  ['dinoso', "F r'", "F' r"],
  ['dinoso', "F''", "unknown dino token: F''"],
])('asked to solve %s "%s" it says "%s"', (key, scramble, text) => {
  const reply = answerRequest(library.context, { op: 'solve', key, scramble });
  // The expected text itself decides the kind of reply: one containing "token" or "found" must
  // come back as an error. A new error row worded otherwise would be compared as a result.
  expect(reply).toEqual(/token|found/.test(text) ? { error: text } : { result: text });
});

test('the whole interface is served by commands', () => {
  const ask = (cmd: string, ...args: unknown[]) => answerCommand(library, ['a', cmd, args]);
  expect(ask('seed', 5)).toEqual(['a', 'seed', undefined]);
  const seeded = ask('scramble', '333o', 9)[2];
  // Seeding again restarts the random sequence, so the direct call must repeat the scramble served
  // by command. It also shows that the number 5 and the text "5" seed alike.
  library.setSeed('5');
  expect(seeded).toBe(library.getScramble('333o', 9));
  expect(ask('scrtype')[2]).toContain('klmso');
  ask('set', 'colcube', '#123#123#123#123#123#123');
  expect(ask('image', 'R')[2]).toMatch(/^<svg.*#(123|112233)/s);
  expect(ask('constructor')).toEqual(['a', 'constructor', undefined]);
  expect(answerCommand(library, null)).toEqual([undefined, undefined, undefined]);
  expect(() => ask('scramble', 'nothing')).toThrow('unknown scramble key: nothing');
});
