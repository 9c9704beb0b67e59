/*
 * Shows one of three views in a single dialog: the question for an address, the connected timer,
 * or the search. An open question goes before the other two, and after that the connected flag
 * decides. No connection is kept here: the state comes in through props, clicks go out through
 * callbacks, and useConnectAttempt turns the promise of an attempt into the busy flag and the
 * failure that the search view shows.
 */
import { Bluetooth } from 'lucide-react';
import type { BleDevice } from '../../base/ble-transport.ts';
import type { Localize } from '../../base/localized-text.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { normalizeMac } from '../bluetooth/mac-address.ts';
import { DeviceDialog, DeviceError, useConnectAttempt } from '../center/device-dialog.tsx';
import { MacForm } from '../center/mac-form.tsx';
import { DeviceFact } from '../device-pieces.tsx';
import { deviceCenterLabels } from '../device-words.ts';
import {
  bluetoothErrorText,
  deviceKindLabel,
  macQuestion,
  timerStateLabel,
  bluetoothTimerWords as words,
} from './bluetooth-timer-words.ts';
import type { TimerMacPrompt } from './timer-input-devices.ts';
import type { TimerDeviceStatus } from './timer-source.ts';

export interface BluetoothTimerDialogProps {
  timer: { status: TimerDeviceStatus; connect: () => Promise<unknown>; disconnect: () => unknown };
  devices: readonly BleDevice[];
  onSelectDevice: (id: string) => void;
  /**
   * An attempt the owner has already begun, so that its progress or failure shows here too;
   * undefined if there is none.
   */
  connectAttempt: Promise<unknown> | undefined;
  /**
   * While this is set it replaces the whole body of the dialog, the Close button included; the way
   * out is then the form's own cancel or the dialog's onClose.
   */
  macPrompt: TimerMacPrompt | undefined;
  onSubmitMac: (mac: string) => void;
  onCancelMac: () => void;
  localize: Localize;
  /** Its owner gives up a connection that does not stand yet, and the question for an address with it. */
  onClose: () => void;
}

/** Finds a Bluetooth timer, asks for its address where that is hidden, and shows the one that is connected. */
export function BluetoothTimerDialog(props: BluetoothTimerDialogProps) {
  const { timer, macPrompt, localize, onClose } = props;
  const { connected } = timer.status;
  // Two kinds of attempt meet here: the one handed in by the owner, and the one a click on the
  // search button starts and passes to follow.
  const { busy, failure, follow } = useConnectAttempt(props.connectAttempt);

  // Built on each render but shown only when no timer is connected and no address is asked for.
  // While busy the button is disabled, so a second click cannot start a second connect, and only
  // then is there a list of devices to choose from, with a hint as long as it is empty.
  const search = (
    <>
      <p>{localize(words.howTo)}</p>
      <p className="device-tip">{localize(words.supports)}</p>
      <Button tone="primary" disabled={busy} onClick={() => follow(timer.connect())}>
        <Bluetooth className="icon" aria-hidden="true" />
        {localize(busy ? words.connecting : words.search)}
      </Button>
      {busy && (
        <section className="device-list" aria-label={localize(words.available)}>
          {props.devices.map(({ id, name }) => (
            <Button key={id} onClick={() => props.onSelectDevice(id)}>
              {name}
            </Button>
          ))}
          {props.devices.length === 0 && <p className="device-tip">{localize(words.searching)}</p>}
        </section>
      )}
      <DeviceError>{failure && localize(bluetoothErrorText(failure))}</DeviceError>
    </>
  );

  // The key on MacQuestion is the device name: a question about another device mounts a fresh
  // form, so an address typed for the first is not carried over to the second. Two questions with
  // the same name, also an empty one, share the form.
  return (
    <DeviceDialog
      title={localize(words.title)}
      icon={<Bluetooth className="icon" aria-hidden="true" />}
      localize={localize}
      onClose={onClose}
    >
      {macPrompt ? (
        <MacQuestion key={macPrompt.deviceName} {...props} macPrompt={macPrompt} />
      ) : (
        <>
          {connected ? <ConnectedTimer status={timer.status} localize={localize} /> : search}
          <div className="device-actions">
            {connected && (
              <Button tone="danger" onClick={timer.disconnect}>
                {localize(words.disconnect)}
              </Button>
            )}
            <Button onClick={onClose}>{localize(words.close)}</Button>
          </div>
        </>
      )}
    </DeviceDialog>
  );
}

function ConnectedTimer({ status, localize }: { status: TimerDeviceStatus; localize: Localize }) {
  // A lastTimeMs of 0 means there is no result yet and shows as a dash.
  const { deviceName, kind, state, lastTimeMs } = status;
  return (
    <>
      <p className="device-name" role="status">
        <b>{deviceName}</b> <span className="device-badge">{localize(deviceCenterLabels.connected)}</span>
      </p>
      <div className="device-facts">
        <DeviceFact label={localize(words.device)} value={localize(deviceKindLabel[kind])} />
        <DeviceFact label={localize(words.state)} value={localize(timerStateLabel[state])} />
        <DeviceFact label={localize(words.lastResult)} value={lastTimeMs > 0 ? formatSolveTime(lastTimeMs) : '—'} />
      </div>
      <p>{localize(words.useIt)}</p>
    </>
  );
}

/**
 * The type makes macPrompt required, which is why the caller passes it again after spreading the
 * props. The suggested address only fills the field; nothing is sent until the person confirms.
 * normalizeMac reads what was typed, so aa-bb-cc-dd-ee-ff reaches onSubmitMac as
 * AA:BB:CC:DD:EE:FF. Cancelling calls onCancelMac, not onClose.
 */
function MacQuestion(props: BluetoothTimerDialogProps & { macPrompt: TimerMacPrompt }) {
  const { macPrompt, localize } = props;
  const texts = {
    label: localize(words.macField),
    placeholder: 'AA:BB:CC:DD:EE:FF',
    clear: localize(words.clearMac),
    invalid: localize(words.macInvalid),
    confirm: localize(words.confirm),
    cancel: localize(words.cancelConnection),
  };
  return (
    <>
      <p>{localize(macQuestion(macPrompt.deviceName))}</p>
      <MacForm
        texts={texts}
        suggestion={macPrompt.suggestedMac}
        read={normalizeMac}
        onSubmit={props.onSubmitMac}
        onCancel={props.onCancelMac}
      >
        <p className="device-tip">{localize(words.macTip)}</p>
      </MacForm>
    </>
  );
}
