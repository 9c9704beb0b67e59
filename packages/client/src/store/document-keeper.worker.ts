import { DatabaseKeeper } from './document-keeper.ts';
import { answerRequest, type KeeperReply, type KeeperRequest, ROLL_CALL } from './document-keeper-messages.ts';

const keeper = new DatabaseKeeper();
const reply = (message: KeeperReply) => self.postMessage(message);

/** The page tells by this lock that the worker lives. Where locks are refused, it goes by the roll call alone. */
const showLifeUntil = (end: Promise<unknown>) =>
  self.navigator.locks?.request(self.name, { mode: 'shared' }, () => end).catch(() => {});

// The document is read before the page asks for it. What fails here fails again for the request, which reports it.
// The lock goes at its end, and the roll calls that came meanwhile are answered only after that: so it speaks up first.
const readAhead = keeper
  .read()
  .catch(() => undefined)
  .then(() => self.postMessage(ROLL_CALL));
showLifeUntil(readAhead);

self.addEventListener('message', ({ data }: MessageEvent<KeeperRequest | typeof ROLL_CALL>) => {
  if (data === ROLL_CALL) return self.postMessage(ROLL_CALL);
  showLifeUntil(readAhead.then(() => answerRequest(keeper, data, reply)));
});
