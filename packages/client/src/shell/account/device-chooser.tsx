import { Button } from '../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { useCopy, useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';

/** The devices that a scan for the Tools page has found, under that page's own words. */
export function DeviceChooser() {
  const picker = useRoot((state) => state.deviceChooserRequest);
  const language = useRoot(languageOf);
  const copy = useCopy();
  if (!picker) return null;
  const { devices, labels, select, scan, cancel } = picker;
  return (
    <TimerRoomDialog className="device-chooser" title={labels.availableDevices} language={language} onClose={cancel}>
      <p className="muted" role="status">
        {labels.scanning}
      </p>
      {devices.map(({ id, name }) => (
        <Button key={id} onClick={() => select(id)}>
          {name || id}
        </Button>
      ))}
      <Button tone="quiet" onClick={scan}>
        {copy.retry}
      </Button>
    </TimerRoomDialog>
  );
}
