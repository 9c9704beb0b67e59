/*
 * Builds one valid link request, checks which fields the parser keeps, then spoils one field at a
 * time and expects nothing back.
 */
import { expect, test } from 'vitest';
import { accountManageMessage, parseAccountManageRequest } from './surface-messages.ts';

test('a request to link an account is heard only when all of it is right', () => {
  const link = accountManageMessage(7, 'request1');
  expect(parseAccountManageRequest(link)).toEqual({ provider: 'apple', expectedUid: 7, requestId: 'request1' });
  // `request` has 7 characters, one too few for an id, and account numbers start at 1.
  for (const fault of [{ provider: 'google' }, { intent: 'unlink' }, { expectedUid: 0 }, { requestId: 'request' }])
    expect(parseAccountManageRequest({ ...link, ...fault })).toBeUndefined();
});
