/** From a solve to a link to the web site's timer, and from whatever was pasted back to a solve. */
import type { Language } from '../../base/localized-text.ts';
import type { SolveList, SolveRecord } from '../../records/timer-records.ts';
import { buildReplayUrl, decodeReplayPayload, replaySolveFromPayload } from './replay-payload.ts';
import { fetchReplayShare, postReplayShare, type ReplayApi } from './replay-shares.ts';

export interface LinkOptions {
  readonly site: string;
  readonly language: Language;
  /** Of the signed-in person. Without one the link carries the whole solve. */
  readonly token: string | undefined;
}

/** Fails when the share can't be stored. */
export async function createReplayLink(solve: SolveRecord, { site, language, token }: LinkOptions, api: ReplayApi) {
  const page = `${site}${language === 'zh' ? '/zh' : ''}/timer`;
  const id = await postReplayShare(solve, token, api);
  return id ? `${page}?share=${id}` : buildReplayUrl(solve, page);
}

/** Of a whole address, or of a query alone. */
function queryValue(text: string, name: string): string | undefined {
  const query = /^https?:\/\//i.test(text) ? /^[^?#]*\?([^#]*)/.exec(text)?.[1] : text;
  return new URLSearchParams(query).get(name) || undefined;
}

export function extractReplayParam(pasted: string): string | undefined {
  const text = pasted.trim();
  return text.length > 30 && !/[^\w-]/.test(text) ? text : queryValue(text, 'replay');
}

/** Nothing for what is no replay; fails when the server can't be asked. */
export async function loadReplay(
  pasted: string,
  localSolves: SolveList,
  api: ReplayApi,
  signal?: AbortSignal,
): Promise<SolveRecord | undefined> {
  const payloadText = extractReplayParam(pasted);
  if (payloadText) {
    const payload = decodeReplayPayload(payloadText);
    return payload && replaySolveFromPayload(payload, localSolves);
  }
  const shareId = queryValue(pasted.trim(), 'share');
  return shareId ? fetchReplayShare(shareId, api, signal) : undefined;
}
