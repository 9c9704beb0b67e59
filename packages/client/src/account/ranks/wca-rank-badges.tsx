/*
 * Shows where one timed result would rank, as a row of badges. Two questions go to the host
 * through one shared hook, each keyed by a string: the person's own official rows by WCA id, and
 * the official ranks by event, time, type and region. Both answers meet in `rankBadges`, which
 * yields what is drawn, and nothing renders without a ranked event or a badge.
 */
import { Fragment, useEffect, useEffectEvent, useState } from 'react';
import { isFiniteNumber } from '../../base/value-checks.ts';
import { rankScopeIds } from '../../records/settings/settings-normalizers.ts';
import type { RankScope } from '../../records/settings/timer-settings.ts';
import { readWcaId } from '../persons/wca-persons.ts';
import { RecordRankBadge } from '../record-rank-badge.tsx';
import { groupedDigits, personalRank, rankBadges, rankTitle } from './rank-badges.ts';
import type { ResultType } from './rank-client.ts';
import type { RankHost } from './rank-service.ts';
import { wcaRankEventId } from './ranked-events.ts';
import './wca-rank-badges.css';

export interface WcaRankBadgesProps {
  host: RankHost;
  eventId: string;
  centis: number | undefined;
  type: ResultType;
  country: string;
  isZh: boolean;
  className?: string;
  scopes?: readonly RankScope[];
  wcaId?: string;
}

/** The answer to the question that is open now, never to an earlier one. The last is kept, in case it comes up again. */
function useAnswer<Answer>(question: string | undefined, ask: () => Promise<Answer | null>): Answer | undefined {
  // The answer is stored with its question, so when the question changes the old answer stops
  // matching in that same render, before any effect has run.
  const [kept, setKept] = useState<{ question: string; answer: Answer }>();
  const answer = kept?.question === question ? kept?.answer : undefined;
  // `ask` is a new closure at each render. As an effect event it is read fresh without being a
  // dependency, so only a changed question asks again.
  const askUnlessKnown = useEffectEvent(async () => answer ?? ask());
  useEffect(() => {
    if (question === undefined) return;
    let isOpen = true;
    askUnlessKnown().then(
      (answer) => isOpen && answer !== null && setKept({ question, answer }),
      () => {}, // the badge stays away, and the next result asks again
    );
    // A reply that arrives after the question has changed, or after unmounting, finds `isOpen`
    // false and is dropped.
    return () => {
      isOpen = false;
    };
  }, [question]);
  return answer;
}

/** Where a time would rank among official results: the person's own, the country's, the continent's, the world's. */
export function WcaRankBadges(props: WcaRankBadgesProps) {
  const { host, eventId, centis = 0, type, country, isZh, className = '', scopes = rankScopeIds, wcaId = '' } = props;
  // A missing `centis` has become 0 by here and so counts as no time.
  const isTime = eventId !== '333fm' && eventId !== '333mbld' && isFiniteNumber(centis) && centis > 0;
  const wcaEvent = isTime ? wcaRankEventId(eventId) : undefined;
  // Stays undefined when neither NR nor CR is wanted, so a change of country then leaves `query`
  // as it was and asks nothing.
  const region = (scopes.includes('NR') || scopes.includes('CR')) && country ? country : undefined;
  const person = wcaEvent && scopes.includes('PR') ? readWcaId(wcaId) : undefined;
  const query = wcaEvent && (scopes.includes('WR') || region) && [eventId, centis, type, region].join('|');

  // Keyed by the person alone: another event, time or type is ranked from the same rows without a
  // new request. `person!` holds because the hook asks only when its question is defined.
  const rows = useAnswer(person, () => host.fetchOfficial(person!));
  const official = useAnswer(query, () => host.fetchRankFor(eventId, centis, type, region));
  // This return has to follow the hooks, which React needs to run in the same order at each
  // render.
  if (!wcaEvent) return null;
  const badges = rankBadges(scopes, rows && personalRank(rows, wcaEvent, type, centis), official, country);
  if (badges.length === 0) return null;

  return (
    <span className={`rank-badges ${className}`} title={rankTitle(badges, wcaEvent, type, isZh ? 'zh' : 'en')}>
      {badges.map(({ scope, label, rank }, place) => (
        <Fragment key={scope}>
          {place > 0 && <span className="rank-separator">/</span>}
          {rank === 1 ? (
            <RecordRankBadge record={label} />
          ) : (
            <span className="rank">
              <b>{label}</b>
              {groupedDigits(rank)}
            </span>
          )}
        </Fragment>
      ))}
    </span>
  );
}
