import type { Subject } from '../core/subject-loader.ts';
import { HistoryScreen } from './history-screen.tsx';

/** The history in place of the timer or beside it. */
export const subject: Subject = {
  places: { views: HistoryScreen },
  start({ handles, solveChanges }) {
    // Closing it this way saves a comment that is being typed.
    handles.dismissals['timer.solve-detail'] = () => {
      solveChanges.closeSolveDetail();
      return true;
    };
    return () => delete handles.dismissals['timer.solve-detail'];
  },
};
