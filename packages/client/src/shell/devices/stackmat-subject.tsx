/*
 * Draws the Stackmat dialog and ties listening to its opening. The start step begins to listen if
 * nothing is listened to yet, then watches the signal for as long as the dialog is open. A
 * Stackmat that is being listened to by the time of closing goes on being heard.
 */
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { localizer } from '../../base/localized-text.ts';
import { StackmatDialog } from '../../devices/stackmat/stackmat-dialog.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { timerOverlays } from './root-devices.ts';
import { timersOf } from './root-timers.ts';

function Stackmat() {
  const services = useApp();
  const { timers, startStackmat, pendingDeviceConnect } = timersOf(services);
  // The store also holds the Bluetooth timer, so the shallow comparison spares a redraw when no
  // field of the Stackmat part has changed.
  const status = useStore(
    timers.store,
    useShallow((state) => state.stackmat),
  );
  return (
    <StackmatDialog
      stackmat={{ status, start: startStackmat, stop: timers.stopStackmat, listInputDevices: timers.listInputDevices }}
      connectAttempt={pendingDeviceConnect}
      localize={localizer(useRoot(languageOf))}
      onClose={() => closeLayer(services.root, timerOverlays.stackmat)}
    />
  );
}

export const subject: Subject = {
  places: { dialogs: Stackmat },
  start(services) {
    const close = timersOf(services).openTimerDialog('stackmat');
    const endWatching = timersOf(services).timers.watchStackmat();
    // The watch ends before the dialog's own closing step, which may stop the Stackmat.
    return () => {
      endWatching();
      close();
    };
  },
};
