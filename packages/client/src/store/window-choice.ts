/**
 * The event and the session that this window uses, laid over every document that it reads.
 *
 * Both stand in the document, which all open windows share, and a choice made in another one must not change the
 * puzzle under somebody's hands. What is stored is the last choice made anywhere, with which the next window opens;
 * so a change that chooses nothing leaves it as it is.
 */
import { eventAfterSessionSwitch, solvesOfSession } from '../records/session-operations.ts';
import { type Choice, choiceOf, withChoice } from '../records/timer-document.ts';
import type { TimerData } from '../records/timer-records.ts';

export class WindowChoice {
  private own: Choice | undefined;
  private stored: Choice | undefined;

  /** A session that another window has deleted is followed as if it had been deleted here. */
  layOver(document: TimerData): TimerData {
    const { database, settings } = document;
    const { own = choiceOf(document) } = this;
    this.stored = choiceOf(document);
    if (solvesOfSession(database, own.sessionId)) this.own = own;
    else {
      const { sessionId } = this.stored;
      const event = eventAfterSessionSwitch(database, sessionId, own.event, settings.autoEventForSession);
      this.own = { sessionId, event };
    }
    return withChoice(document, this.own);
  }

  /** What is to be stored for a document that was changed as this window sees it. */
  takeOff(changed: TimerData): TimerData {
    const { own, stored } = this;
    const { event, sessionId } = choiceOf(changed);
    const isChosenHere = event !== own?.event || sessionId !== own.sessionId;
    if (isChosenHere || !stored || !solvesOfSession(changed.database, stored.sessionId)) return changed;
    return withChoice(changed, stored);
  }

  /** This window has stored the document, and shows what it brings. */
  follow(document: TimerData): void {
    this.own = choiceOf(document);
  }
}
