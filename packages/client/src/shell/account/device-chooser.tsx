/*
 * Shows the smart-cube dialog while the root state holds a chooser request, and hands scan, choice
 * and close back to that request. An empty device list counts as still scanning, and connecting
 * without an id does nothing.
 */
import { SmartCubeDeviceDialog } from '../../devices/cubes/screens/smart-cube-device-dialog.tsx';
import { useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';

/** The devices that a scan for the Tools page has found. */
export function DeviceChooser() {
  const picker = useRoot((state) => state.deviceChooserRequest);
  const language = useRoot(languageOf);
  if (!picker) return null;
  return (
    <SmartCubeDeviceDialog
      language={language}
      snapshot={{ phase: 'idle' }}
      availableDevices={picker.devices}
      scanning={picker.devices.length === 0}
      onScan={picker.scan}
      onConnect={(id) => id !== undefined && picker.select(id)}
      onClose={picker.cancel}
    />
  );
}
