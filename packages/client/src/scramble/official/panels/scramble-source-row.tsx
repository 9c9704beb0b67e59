import type { ReactNode } from 'react';
import { TimerEventIcon } from '../../../catalogue/icons/timer-event-icon.tsx';
import { CountryFlag } from '../../../server/countries/country-flag.tsx';
import { type CompetitionScrambleSlot, competitionSlotLabel } from '../competition-slots.ts';
import './scramble-source-row.css';

export interface ScrambleSourceRowProps {
  slot: CompetitionScrambleSlot;
  competitionName: string;
  country: string | undefined;
  eventLabel: string;
  children?: ReactNode;
}

/** Under an official scramble: where it was used. */
export function ScrambleSourceRow({ slot, competitionName, country, eventLabel, children }: ScrambleSourceRowProps) {
  return (
    <div className="scramble-source-row" data-no-timer="">
      <span className="scramble-source-place">
        {country && (
          <span aria-hidden="true">
            <CountryFlag iso2={country} />
          </span>
        )}
        <span className="scramble-source-name">{competitionName}</span>
        <TimerEventIcon event={slot.eventId} ariaLabel={eventLabel} />
        <span className="scramble-source-slot">
          {competitionSlotLabel(slot.roundTypeId, slot.groupId, slot.scrambleNumber, slot.isExtra)}
        </span>
      </span>
      {children}
    </div>
  );
}
