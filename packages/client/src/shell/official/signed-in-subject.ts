/** What a session adds to the scrambles on the timer screen: marks on official ones. */
import { marksCache } from '../../scramble/official/marks/marks-cache.ts';
import type { Subject } from '../core/subject-loader.ts';
import { autoMarkListener } from './auto-mark.ts';

export const subject: Subject = {
  start: ({ root, solving }) => solving.listeners.add(autoMarkListener(root, marksCache)),
};
