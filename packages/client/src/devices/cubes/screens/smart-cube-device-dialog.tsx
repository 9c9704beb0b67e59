/** Where a person finds, connects, checks and releases a smart cube. An action is offered when its callback is given. */
import { Bluetooth, Check, RefreshCw, X } from 'lucide-react';
import { useState } from 'react';
import type { BleDevice } from '../../../base/ble-transport.ts';
import { type Language, localizer } from '../../../base/localized-text.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { normalizeMac } from '../../bluetooth/mac-address.ts';
import { DeviceDialog, DeviceError } from '../../center/device-dialog.tsx';
import { MacForm } from '../../center/mac-form.tsx';
import { DeviceFact } from '../../device-pieces.tsx';
import { signalStrengthLabel } from '../../device-words.ts';
import type { SmartCubeMacPrompt, SmartCubeState } from '../smart-cube-connection.ts';
import { smartCubeDialogTexts } from './smart-cube-dialog-texts.ts';
import './smart-cube-device-dialog.css';

/**
 * What the owner knows of the cube. The dialog keeps just its own running action and feedback
 * beside it.
 */
export interface SmartCubeDialogSnapshot {
  phase: SmartCubeState['phase'];
  deviceName?: string | undefined;
  battery?: number | undefined;
  protocol?: string | undefined;
  /** Nothing while the cube's state is not known. */
  solved?: boolean | undefined;
}

export interface SmartCubeDeviceDialogProps {
  language: Language;
  snapshot: SmartCubeDialogSnapshot;
  /**
   * The list of cubes appears when this and onScan are both given; an empty array counts as given.
   */
  availableDevices?: readonly BleDevice[] | undefined;
  scanning?: boolean;
  connectionFailure?: string | undefined;
  macPrompt?: SmartCubeMacPrompt | undefined;
  onClose(): void;
  /**
   * Gets no id from the plain connect button, and the id of the chosen cube from the list.
   */
  onConnect(deviceId?: string): unknown;
  onDisconnect?: (() => unknown) | undefined;
  onResetState?: (() => unknown) | undefined;
  onResetGyro?: (() => void) | undefined;
  onScan?: (() => unknown) | undefined;
}

type TextName = keyof typeof smartCubeDialogTexts;
type Say = (name: TextName) => string;
/**
 * Work started from this dialog and not yet settled. The deviceId tells which row of the list
 * shows that it is connecting.
 */
type Action = { kind: 'connect' | 'disconnect' | 'reset'; deviceId?: string | undefined };

/**
 * Turns both a throw and a rejected promise into false, so callers need no catch. Missing work
 * counts as a success, and what the work returns is ignored.
 */
async function succeeds(work: (() => unknown) | undefined): Promise<boolean> {
  try {
    await work?.();
    return true;
  } catch {
    return false; // the owner tells why, through the snapshot and the failure text
  }
}

/**
 * Two sources decide what is shown: the phase in the snapshot, which can change without a click
 * here, and the action started here. A question for the address takes the place of all the rest.
 */
export function SmartCubeDeviceDialog(props: SmartCubeDeviceDialogProps) {
  const { snapshot, connectionFailure, macPrompt, onDisconnect, onResetState, onResetGyro } = props;
  const localize = localizer(props.language);
  const say: Say = (name) => localize(smartCubeDialogTexts[name]);
  const [action, setAction] = useState<Action>();
  const [feedback, setFeedback] = useState<TextName>();

  // The old feedback goes before the work starts, so it cannot be taken for the new result. The
  // action is cleared on failure too, because succeeds does not reject; otherwise the buttons
  // would stay disabled.
  async function run(started: Action, work: (() => unknown) | undefined): Promise<boolean> {
    setFeedback(undefined);
    setAction(started);
    const succeeded = await succeeds(work);
    setAction(undefined);
    return succeeded;
  }
  const connect = (deviceId?: string) => run({ kind: 'connect', deviceId }, () => props.onConnect(deviceId));
  // Closes the dialog after a successful disconnect; after a failed one it stays open.
  const disconnect = async () => (await run({ kind: 'disconnect' }, onDisconnect)) && props.onClose();
  // Feedback is set once run has ended, as run clears it at the start.
  const reset = async () => setFeedback((await run({ kind: 'reset' }, onResetState)) ? 'stateReset' : 'resetFailed');

  const connected = snapshot.phase === 'connected';
  // The phase counts as well as the action, so a connection begun elsewhere also disables the
  // buttons.
  const connecting = action?.kind === 'connect' || snapshot.phase === 'requesting' || snapshot.phase === 'connecting';
  // A failure text is enough by itself, whatever the phase. The button then offers a retry and the
  // summary tells of the failure.
  const failed = snapshot.phase === 'error' || connectionFailure !== undefined;
  const busy = action !== undefined || connecting;
  // The list takes the place of both the summary and the plain connect button. Once connected, the
  // summary returns, even if devices are still given.
  const hasList = !connected && props.availableDevices !== undefined && props.onScan !== undefined;
  const unconnected = failed ? 'connectionFailed' : 'notConnected';

  // An old failure text is hidden while a new attempt runs and once it has succeeded.
  const body = (
    <>
      {!hasList && (
        <Summary
          snapshot={snapshot}
          say={say}
          status={connecting ? 'connecting' : connected ? undefined : unconnected}
        />
      )}
      <DeviceError>{!connected && !connecting && connectionFailure}</DeviceError>
      {hasList && <DeviceList {...props} say={say} busy={busy} connectingId={action?.deviceId} onConnect={connect} />}
      {!connected && !connecting && !hasList && (
        <Button tone="primary" disabled={busy} onClick={() => connect()}>
          <Bluetooth className="icon" aria-hidden="true" />
          {say(failed ? 'retry' : 'connect')}
        </Button>
      )}
      {feedback && <p role="status">{say(feedback)}</p>}
      {(onResetState || onResetGyro || onDisconnect) && (
        <div className="device-actions">
          {onResetState && (
            <Button disabled={busy || !connected} onClick={reset}>
              {say('resetState')}
            </Button>
          )}
          {onResetGyro && (
            <Button disabled={busy || !connected} title={say('resetGyroHint')} onClick={onResetGyro}>
              {say('resetGyro')}
            </Button>
          )}
          {onDisconnect && (
            <Button tone="danger" disabled={action !== undefined} onClick={disconnect}>
              {say(connected ? 'disconnect' : 'cancel')}
            </Button>
          )}
        </div>
      )}
    </>
  );

  // A reset or a disconnect blocks closing until it settles, but a connection attempt does not.
  // The key gives a cube of another name a fresh address form, without what was typed for the one
  // before.
  return (
    <DeviceDialog
      title={say('title')}
      icon={<Bluetooth className="icon" aria-hidden="true" />}
      localize={localize}
      blocked={action !== undefined && action.kind !== 'connect'}
      onClose={props.onClose}
    >
      {macPrompt ? <MacQuestion key={macPrompt.deviceName} prompt={macPrompt} say={say} /> : body}
    </DeviceDialog>
  );
}

/** `status`: nothing for a connected cube, which tells its own. */
function Summary(props: { snapshot: SmartCubeDialogSnapshot; status: TextName | undefined; say: Say }) {
  const { snapshot, status, say } = props;
  const { deviceName, battery, protocol, solved } = snapshot;
  // Drawn just for a connected cube whose state is known, so an undefined solved does not show as
  // a cross.
  const Mark = solved ? Check : X;
  // Three cases, since undefined means not known: a plain "connected" claims nothing about the
  // state.
  const ofCube = solved === undefined ? 'connected' : solved ? 'connectedSolved' : 'connectedUnsolved';
  // An empty name falls back to the title. The battery is compared with undefined, so a level of 0
  // reads "0%" and not a dash. The protocol is left out while a status is given, that is, until
  // the cube is connected.
  return (
    <>
      <p className="device-name">
        <b>{deviceName || say('title')}</b>
        <span className={`smart-cube-status ${status ? 'device-tip' : 'device-badge'}`} role="status">
          {say(status ?? ofCube)}
          {!status && solved !== undefined && <Mark size={14} aria-hidden="true" />}
        </span>
      </p>
      <div className="device-facts">
        <DeviceFact label={say('battery')} value={battery === undefined ? '—' : `${battery}%`} />
        <DeviceFact label={say('protocol')} value={(!status && protocol) || '—'} />
      </div>
    </>
  );
}

/**
 * Gets all the dialog's props, but onConnect is passed after them and so is the wrapped one, which
 * sets the action and with it busy and connectingId.
 */
function DeviceList(props: SmartCubeDeviceDialogProps & { say: Say; busy: boolean; connectingId: string | undefined }) {
  const { availableDevices = [], scanning = false, say, busy } = props;
  const signals = { signalGood: say('signalGood'), signalFair: say('signalMedium'), signalWeak: say('signalLow') };
  // A scan goes through succeeds and not run: it sets no action, and its progress comes from the
  // scanning prop. Device ids must differ, as they are the keys of the rows.
  return (
    <section className="device-list smart-cube-list" aria-label={say('availableDevices')}>
      <header>
        <h3>{say('availableDevices')}</h3>
        <Button tone="quiet" disabled={busy || scanning} onClick={() => succeeds(props.onScan)}>
          <RefreshCw className="icon" data-turning={scanning || undefined} aria-hidden="true" />
          {say(scanning ? 'scanning' : 'scanAgain')}
        </Button>
      </header>
      {availableDevices.map(({ id, name, rssi }) => (
        <Button key={id} aria-label={`${say('connect')} ${name}`} disabled={busy} onClick={() => props.onConnect(id)}>
          <b>{name}</b>
          <span className="device-tip">{signalStrengthLabel(rssi, signals)}</span>
          <span>{say(id === props.connectingId ? 'connecting' : 'connect')}</span>
        </Button>
      ))}
      {availableDevices.length === 0 && <p className="device-tip">{say(scanning ? 'scanning' : 'noDevices')}</p>}
    </section>
  );
}

/**
 * An address of zeros is well formed, so normalizeMac lets it through, but it is refused here like
 * unreadable text.
 */
function realMac(text: string): string | undefined {
  const mac = normalizeMac(text);
  return mac === '00:00:00:00:00:00' ? undefined : mac;
}

/**
 * The form reads its text through realMac, so onSubmit gets the normalized address and not what
 * was typed.
 */
const MacQuestion = ({ prompt, say }: { prompt: SmartCubeMacPrompt; say: Say }) => (
  <>
    <p className="device-name">
      <b>{prompt.deviceName}</b>
    </p>
    <p>{say('macHint')}</p>
    <MacForm
      texts={{
        label: say('macLabel'),
        placeholder: 'xx:xx:xx:xx:xx:xx',
        clear: say('clearMac'),
        invalid: say('macInvalid'),
        confirm: say('confirm'),
        cancel: say('cancel'),
      }}
      read={realMac}
      onSubmit={prompt.onSubmit}
      onCancel={prompt.onCancel}
    />
  </>
);
