/** The marks of the scrambles shown in this visit, by slot id. */
import { createStore } from 'zustand/vanilla';
import { mobileApiUrl } from '../../../server/addresses.ts';
import { platformFetcher } from '../../../server/request.ts';
import { type CompetitionScrambleSlot, competitionSlotId } from '../competition-slots.ts';
import { fetchScrambleMarks, type MarksServer, type ScrambleMarksAnswer, wcaSlotToMarkKey } from './scramble-marks.ts';

export class MarksCache {
  readonly known = createStore<Readonly<Record<string, ScrambleMarksAnswer>>>(() => ({}));
  private readonly running = new Map<string, Promise<void>>();

  constructor(readonly server: MarksServer) {}

  /** With `force` it asks anew after a request under way, whose answer may be older than the reason for asking. */
  async loadMarks(slot: CompetitionScrambleSlot, force = false): Promise<void> {
    const id = competitionSlotId(slot);
    const earlier = this.running.get(id);
    if (!force && (earlier || this.known.getState()[id])) return earlier;
    const request = Promise.allSettled([earlier])
      .then(() => fetchScrambleMarks(wcaSlotToMarkKey(slot), this.server))
      .then((answer) => this.known.setState({ [id]: answer }))
      .finally(() => this.running.get(id) === request && this.running.delete(id));
    this.running.set(id, request);
    return request;
  }
}

export const marksCache = new MarksCache({ apiBase: mobileApiUrl(''), fetcher: platformFetcher });
