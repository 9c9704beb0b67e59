import { DatabaseKeeper } from './document-keeper.ts';
import { answerRequest, type KeeperReply, type KeeperRequest, ROLL_CALL } from './document-keeper-messages.ts';

const keeper = new DatabaseKeeper();
const reply = (message: KeeperReply) => self.postMessage(message);

// The document is read before the page asks for it. What fails here fails again for the request, which reports it.
const readAhead = keeper.read().catch(() => undefined);

self.addEventListener('message', ({ data }: MessageEvent<KeeperRequest | typeof ROLL_CALL>) => {
  if (data === ROLL_CALL) self.postMessage(ROLL_CALL);
  else void readAhead.then(() => answerRequest(keeper, data, reply));
});
