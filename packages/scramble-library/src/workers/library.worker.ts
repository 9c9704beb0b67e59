/*
 * Answers each message from one library built at worker start.
 */
import { createWholeLibrary } from '../whole-library.ts';
import { answerCommand } from './library-commands.ts';

const library = createWholeLibrary();

self.onmessage = ({ data }) => self.postMessage(answerCommand(library, data));
