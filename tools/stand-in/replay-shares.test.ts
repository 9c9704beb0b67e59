import { createReplayLink, loadReplay } from '@tavrinel/client/recon/links/replay-links.ts';
import type { ReplayApi } from '@tavrinel/client/recon/links/replay-shares.ts';
import { sampleScramble, sampleSolve } from '@tavrinel/client/recon/recon-fixtures.ts';
import { afterAll, expect, test } from 'vitest';
import { USERS } from './accounts.ts';
import { StandIn } from './stand-in.ts';

const standIn = new StandIn();
afterAll(() => standIn.close());
const api: ReplayApi = {
  apiUrl: (path) => `http://localhost${path}`,
  fetcher: async (address, options) => standIn.answerApi(new Request(address, options)),
};
const { solve } = sampleSolve(sampleScramble(1), { gyro: true });
/**
 * The comment and tags are added to the sample here, so a loaded replay that equals the bare solve
 * shows that they were left out.
 */
const linkFor = (token: string | undefined) =>
  createReplayLink(
    { ...solve, comment: 'mine', tags: ['mine'] },
    { site: 'https://site.test', language: 'zh', token },
    api,
  );

test('anybody can read a shared solve, but not its comment or tags', async () => {
  const link = await linkFor(standIn.accounts.openSession(USERS[0]).token);
  expect(link).toMatch(/^https:\/\/site\.test\/zh\/timer\?share=[\w-]{12}$/);
  expect(await loadReplay(link, [], api)).toEqual(solve);
  expect(await loadReplay('share=unknown-id', [], api)).toBeUndefined();
});

test('without a sign-in the link carries the solve; with a refused one there is no link', async () => {
  expect(await linkFor(undefined)).toContain('/timer?replay=');
  await expect(linkFor('expired')).rejects.toThrow('Replay share failed: HTTP 401');
});
