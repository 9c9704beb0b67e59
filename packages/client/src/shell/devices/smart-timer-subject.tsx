/*
 * Draws the Bluetooth timer's dialog from the shared device store. On opening, openTimerDialog
 * begins to connect unless a timer is connected already, and leaves the promise that the dialog
 * receives as its connect attempt. The function it returns runs on closing and gives up a
 * connection that is not complete.
 */
import { useStore } from 'zustand';
import { localizer } from '../../base/localized-text.ts';
import { BluetoothTimerDialog } from '../../devices/timers/bluetooth-timer-dialog.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { timerOverlays } from './root-devices.ts';
import { timersOf } from './root-timers.ts';

function SmartTimer() {
  const services = useApp();
  // Connecting goes through the device switch, while disconnecting goes straight to the timers.
  // The pending attempt is a plain field, so a change to it alone redraws nothing.
  const { timers, connectSmartTimer, pendingDeviceConnect } = timersOf(services);
  const { timer, devices, macPrompt } = useStore(timers.store);
  return (
    <BluetoothTimerDialog
      timer={{ status: timer, connect: connectSmartTimer, disconnect: timers.disconnectTimer }}
      devices={devices}
      onSelectDevice={timers.selectDevice}
      connectAttempt={pendingDeviceConnect}
      macPrompt={macPrompt}
      onSubmitMac={timers.resolveMac}
      onCancelMac={timers.disconnectTimer}
      localize={localizer(useRoot(languageOf))}
      onClose={() => closeLayer(services.root, timerOverlays['smart-timer'])}
    />
  );
}

export const subject: Subject = {
  places: { dialogs: SmartTimer },
  start: (services) => timersOf(services).openTimerDialog('smart-timer'),
};
