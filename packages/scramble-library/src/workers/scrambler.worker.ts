/*
 * Adds the last-layer scramblers to a whole library's context before listening, then posts one
 * reply for each message.
 */
import { register as registerCube4x4x4LastLayer } from '../cube4x4x4/last-layer.ts';
import { createWholeLibrary } from '../whole-library.ts';
import { answerRequest } from './scrambler-requests.ts';

const { context } = createWholeLibrary();
registerCube4x4x4LastLayer(context);

self.addEventListener('message', ({ data }) => self.postMessage(answerRequest(context, data)));
