/*
 * Passes each incoming message to one shared keeper without awaiting the outcome, and posts
 * replies to the page.
 */
import { DatabaseKeeper } from './document-keeper.ts';
import { answerRequest, type KeeperReply, type KeeperRequest } from './document-keeper-messages.ts';

const keeper = new DatabaseKeeper();
const reply = (message: KeeperReply) => self.postMessage(message);

self.addEventListener('message', ({ data }: MessageEvent<KeeperRequest>) => void answerRequest(keeper, data, reply));
