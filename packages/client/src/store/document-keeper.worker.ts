import { DatabaseKeeper } from './document-keeper.ts';
import { answerRequest, type KeeperReply, type KeeperRequest, ROLL_CALL } from './document-keeper-messages.ts';

const keeper = new DatabaseKeeper();
const reply = (message: KeeperReply) => self.postMessage(message);

// The document is read before the page asks for it. What fails here fails again for the request, which reports it.
const readAhead = keeper.read().catch(() => undefined);

self.addEventListener('message', ({ data }: MessageEvent<KeeperRequest | typeof ROLL_CALL>) => {
  if (data === ROLL_CALL) return self.postMessage(ROLL_CALL);
  const answered = readAhead.then(() => answerRequest(keeper, data, reply));
  // Where locks are refused, the page goes by the roll call alone.
  if (data.lifeLock) self.navigator.locks?.request(data.lifeLock, { mode: 'shared' }, () => answered).catch(() => {});
});
