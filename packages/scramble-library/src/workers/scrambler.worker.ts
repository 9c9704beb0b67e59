import { createWholeLibrary } from '../whole-library.ts';
import { answerRequest } from './scrambler-requests.ts';

const { context } = createWholeLibrary();

self.addEventListener('message', ({ data }) => self.postMessage(answerRequest(context, data)));
