/*
 * Renders one line naming the competition, event and slot of a scramble, all inside a single link,
 * with room for extra controls after it. The slot supplies the event and the short label, while
 * the names arrive ready for display. Hidden commas and the hidden title separate the parts for
 * screen readers, which would otherwise run them together.
 */
import type { ReactNode } from 'react';
import { PageLink, type PageTarget } from '../../../account/pages/page-link.tsx';
import { TimerEventIcon } from '../../../catalogue/icons/timer-event-icon.tsx';
import { CountryFlag } from '../../../server/countries/country-flag.tsx';
import { type CompetitionScrambleSlot, competitionSlotLabel } from '../competition-slots.ts';
import './scramble-source-row.css';

export interface ScrambleSourceRowProps {
  slot: CompetitionScrambleSlot;
  competitionName: string;
  /**
   * Undefined leaves the flag out; it is hidden from screen readers in any case.
   */
  country: string | undefined;
  eventLabel: string;
  /** The competition's scrambles on the web site. */
  page: PageTarget | undefined;
  title: string;
  /**
   * Placed after the link, not in it, so buttons here don't trigger navigation.
   */
  children?: ReactNode;
}

/** Under an official scramble: where it was used. */
export function ScrambleSourceRow(props: ScrambleSourceRowProps) {
  const { slot, competitionName, country, eventLabel, page, title, children } = props;
  // For example `R1,B,E1` for the first extra scramble of group B in round 1.
  const slotLabel = competitionSlotLabel(slot.roundTypeId, slot.groupId, slot.scrambleNumber, slot.isExtra);
  return (
    <div className="scramble-source-row" data-no-timer="">
      <PageLink className="scramble-source-place" to={page} title={title}>
        <span className="visually-hidden">{`${title}: `}</span>
        {country && (
          <span aria-hidden="true">
            <CountryFlag iso2={country} />
          </span>
        )}
        <span className="scramble-source-name">{competitionName}</span>
        <span className="visually-hidden">, </span>
        <TimerEventIcon event={slot.eventId} ariaLabel={eventLabel} />
        <span className="visually-hidden">, </span>
        <span className="scramble-source-slot">{slotLabel}</span>
      </PageLink>
      {children}
    </div>
  );
}
