import { Bluetooth } from 'lucide-react';
import { useState } from 'react';
import type { BleDevice } from '../../base/ble-transport.ts';
import type { Localize } from '../../base/localized-text.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { normalizeMac } from '../bluetooth/mac-address.ts';
import { DeviceDialog, DeviceError, useConnectAttempt } from '../center/device-dialog.tsx';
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
import '../../ui/controls/field.css';

export interface BluetoothTimerDialogProps {
  timer: { status: TimerDeviceStatus; connect: () => Promise<unknown>; disconnect: () => unknown };
  devices: readonly BleDevice[];
  onSelectDevice: (id: string) => void;
  connectAttempt: Promise<unknown> | undefined;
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
  const { busy, failure, follow } = useConnectAttempt(props.connectAttempt);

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

  return (
    <DeviceDialog
      title={localize(words.title)}
      icon={<Bluetooth className="icon" aria-hidden="true" />}
      localize={localize}
      onClose={onClose}
    >
      {macPrompt ? (
        <MacForm key={macPrompt.deviceName} {...props} macPrompt={macPrompt} />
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

function MacForm(props: BluetoothTimerDialogProps & { macPrompt: TimerMacPrompt }) {
  const { macPrompt, localize } = props;
  const [{ text, isRefused }, setEntry] = useState({ text: macPrompt.suggestedMac ?? '', isRefused: false });
  const type = (text: string) => setEntry({ text, isRefused: false });
  const confirm = () => {
    const mac = normalizeMac(text);
    if (mac) props.onSubmitMac(mac);
    else setEntry({ text, isRefused: true });
  };
  return (
    <>
      <p>{localize(macQuestion(macPrompt.deviceName))}</p>
      <label className="field">
        <input
          type="text"
          // biome-ignore lint/a11y/noAutofocus: the connection waits for this answer.
          autoFocus
          aria-label={localize(words.macField)}
          aria-invalid={isRefused}
          placeholder="AA:BB:CC:DD:EE:FF"
          autoCapitalize="characters"
          autoComplete="off"
          spellCheck={false}
          value={text}
          onChange={(event) => type(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return;
            event.preventDefault(); // or it would press the button that gets the focus next
            confirm();
          }}
        />
        {text && <ClearButton ariaLabel={localize(words.clearMac)} preserveFocus onClick={() => type('')} />}
      </label>
      <DeviceError>{isRefused && localize(words.macInvalid)}</DeviceError>
      <p className="device-tip">{localize(words.macTip)}</p>
      <div className="device-actions">
        <Button tone="primary" onClick={confirm}>
          {localize(words.confirm)}
        </Button>
        <Button onClick={props.onCancelMac}>{localize(words.cancelConnection)}</Button>
      </div>
    </>
  );
}
