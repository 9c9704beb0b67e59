/*
 * Reports an account error once, when it stands and nothing is busy.
 */
import type { RootState } from '../core/root-store.ts';

const hasFailed = ({ account }: RootState): boolean => account.error === true && !account.busy;

export const hasJustFailed = (state: RootState, before: RootState): boolean => hasFailed(state) && !hasFailed(before);
