/**
 * Finds a smart cube, connects it and follows it; one for the life of the root screen.
 *
 * It publishes in two stores, so that nothing has to be drawn for a move: `state` changes with the connection, `live`
 * with every packet. Whoever must not lag behind the cube listens to neither, but is called at once by the options.
 */
import { createStore } from 'zustand/vanilla';
import type { BleDevice } from '../../base/ble-transport.ts';
import { late } from '../../base/late.ts';
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import type { FaceletString } from '../../puzzles/cube/facelet-cube.ts';
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import type { AngularVelocity } from '../bluetooth/bit-fields.ts';
import type { DeviceKeys } from '../bluetooth/device-keys.ts';
import { normalizeMac } from '../bluetooth/mac-address.ts';
import { connectionFailureText, NO_VALID_STATE, PROTOCOL_ERROR } from './connection-failures.ts';
import {
  isGanModel,
  isLegacyModel,
  type SmartCubeModel,
  smartCubeModelFromName,
  smartCubePickerOptions,
} from './cube-models.ts';
import { CubeScan, type CubeScanState } from './cube-scan.ts';
import { createCubeDriver } from './protocols/cube-drivers.ts';
import {
  CALIBRATION_RUNNING,
  CONNECTION_CLOSED,
  type CubeMoveMetadata,
  type CubeTransport,
  NOT_CONNECTED,
  type SmartCubeDriver,
  type SmartCubeDriverCallbacks,
  type SmartCubeStatus,
} from './smart-cube-driver.ts';
import { SmartCubeStateTracker } from './smart-cube-state-tracker.ts';

/**
 * Connecting runs in steps: load the transport, let a device be picked unless a scanned one was
 * named, look up its MAC address where the model needs one, then start the model's driver and wait
 * for a first state that the tracker accepts. From then on the driver's callbacks feed the
 * tracker, whose events go to the `live` store and to the options. `disconnect` raises
 * `generation`, by which a step that finishes late sees that it has been overtaken. Losing the
 * cube, failing and disconnecting all end in `dropCube`, which clears what belongs to one cube.
 */
const FIRST_STATE_MS = 8000;

export interface SmartCubeMacPrompt {
  deviceName: string;
  onSubmit(text: string): void;
  onCancel(): void;
}

/**
 * A disconnect that the app asks for reports nothing here. A cube lost while it is being connected
 * gives two events: first `disconnected` from the driver's report, then `connection-failed` from
 * `giveUp`.
 */
export type SmartCubeConnectionEvent =
  | { kind: 'disconnected'; reason: 'gatt-lost' }
  | { kind: 'error'; error: { code: 'protocol-error' | 'connection-failed'; message?: string; retryable: true } };

export interface SmartCubeState extends CubeScanState {
  phase: 'idle' | 'requesting' | 'connecting' | 'connected' | 'error';
  deviceName: string;
  model: SmartCubeModel | undefined;
  battery: number | undefined;
  hasGyro: boolean;
  /** The transport has been seen to offer a scan. */
  canScan: boolean;
  error: LocalizedText | undefined;
  macPrompt: SmartCubeMacPrompt | undefined;
}

export interface SmartCubeLiveState {
  /** Empty while not known. */
  facelets: FaceletString;
  lastMove: string;
  /**
   * Also true while there is no cube, so it says little as long as `facelets` is empty.
   */
  solved: boolean;
  status: SmartCubeStatus | undefined;
}

/** All times are by the page's monotonic clock, as the timer's are. */
export interface SmartCubeOptions {
  createTransport: (() => Promise<CubeTransport>) | undefined;
  keys: DeviceKeys;
  language(): Language;
  onMove(move: string, timestamp: number, facelets: FaceletString, metadata?: CubeMoveMetadata): void;
  onSolved(timestamp: number): void;
  onGyro?(quaternion: Quaternion, localTime: number, velocity?: AngularVelocity): void;
  onConnectionEvent?(event: SmartCubeConnectionEvent): void;
}

const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));
/**
 * Spread into the first state and again at every drop. The scan's fields and `error` are left out
 * on purpose of the spread: they keep their values when a cube goes.
 */
const noCube = { deviceName: '', model: undefined, battery: undefined, hasGyro: false, macPrompt: undefined };

export class SmartCubeConnection {
  readonly state = createStore<SmartCubeState>(() => ({
    ...noCube,
    phase: 'idle',
    error: undefined,
    canScan: false,
    scanning: false,
    availableDevices: [],
  }));
  readonly live = createStore<SmartCubeLiveState>(() => ({
    facelets: '',
    lastMove: '',
    solved: true,
    status: undefined,
  }));
  /** The last orientation, for whoever draws each frame anyway. */
  readonly quaternion: { current: Quaternion | undefined } = { current: undefined };

  private readonly transport = late(
    () => this.options.createTransport?.() ?? Promise.reject(new Error('Bluetooth unavailable')),
  );
  private readonly scan = new CubeScan((change) => this.state.setState(change));
  private readonly tracker = new SmartCubeStateTracker({
    now: () => performance.now(),
    // The tracker's snapshot has no stickers and no move until it has read some; the defaults turn
    // that into the store's empty strings.
    onChange: ({ facelets = '', lastMove = '', solved }) => this.live.setState({ facelets, lastMove, solved }),
    onMove: ({ move, timestamp, facelets, metadata }) => {
      if (!this.calibrating) this.options.onMove(move, timestamp, facelets, metadata);
    },
    onSolved: (timestamp) => {
      if (!this.calibrating) this.options.onSolved(timestamp);
    },
  });
  /** By device id: those that were typed and proved right. */
  private readonly typedMacs = new Map<string, string>();
  /**
   * Set by `follow` and cleared by `dropCube`. Comparing it after an await tells whether the same
   * cube is still there.
   */
  private driver: SmartCubeDriver | undefined;
  /**
   * A cube that drops out by itself does not raise this. The connect under way therefore still
   * counts as current and reports the failure itself.
   */
  private generation = 0;
  private connecting = false;
  private calibrating = false;
  /** Ends what a connect is waiting for. */
  private abandon: ((reason: Error) => void) | undefined;
  private driversGone: Promise<void> = Promise.resolve();

  constructor(private readonly options: SmartCubeOptions) {}

  /** To a scanned cube, or to the one that the person picks. Answers with its name. */
  async connect(deviceId?: string): Promise<string> {
    // Both refusals come before `disconnect`, so a call that is turned away leaves the present
    // cube connected.
    if (this.connecting) throw new Error('connection already in progress');
    const scanned = this.state.getState().availableDevices.find(({ id }) => id === deviceId);
    if (deviceId !== undefined && !scanned) throw new Error('smart cube is no longer available');
    // `disconnect` runs up to its first await before it returns. The generation read next is
    // therefore already the new one, and `connecting` has to be raised afterwards, since
    // `disconnect` lowers it.
    const released = this.disconnect();
    const { generation } = this;
    this.connecting = true;
    // Wraps each step that waits. If `disconnect` makes the generation 5, this connect keeps 5; a
    // later `disconnect` makes it 6, and the step in progress throws when it settles instead of
    // going on with an abandoned cube.
    const whileCurrent = async <Value>(step: Value | Promise<Value>): Promise<Value> => {
      const value = await step;
      if (generation !== this.generation) throw new Error(CONNECTION_CLOSED);
      return value;
    };
    let deviceName = '';
    try {
      await whileCurrent(released);
      this.state.setState({ phase: 'requesting', error: undefined });
      const transport = await whileCurrent(this.transport());
      await whileCurrent(transport.initialize());
      const device = scanned ?? (await whileCurrent(transport.requestDevice(this.pickerOptions(transport))));
      deviceName = device.name;
      const model = smartCubeModelFromName(deviceName);
      this.state.setState({ phase: 'connecting', deviceName, model });
      // A transport without `getDeviceMac` yields undefined here. The device then goes on without
      // an address, and the driver can still ask for one through `onNeedMac`.
      const needsMac = model === 'moyu32' || isGanModel(model);
      const macAddress = await whileCurrent(needsMac ? transport.getDeviceMac?.(device.id) : undefined);
      await whileCurrent(this.follow(transport, macAddress ? { ...device, macAddress } : device, model));
      // The cube may have been lost just after its first state. That clears the driver but leaves
      // the generation alone, so `whileCurrent` does not notice it.
      if (!this.driver) throw new Error(CONNECTION_CLOSED);
      this.connecting = false;
      this.state.setState({ phase: 'connected', availableDevices: [] });
      return deviceName;
    } catch (error) {
      // An overtaken connect must not touch the state, which by now belongs to whatever replaced
      // it. Its caller gets the rejection all the same.
      if (generation === this.generation) await this.giveUp(error, deviceName);
      throw error;
    }
  }

  async disconnect(): Promise<void> {
    this.generation++;
    this.connecting = false;
    this.dropCube('idle', new Error(CONNECTION_CLOSED));
    await Promise.all([this.scan.stop(), this.driversGone]);
  }

  /** Says whether the transport has a scan; without one, `connect` shows its picker. */
  async scanDevices(): Promise<boolean> {
    const { generation } = this;
    try {
      const transport = await this.transport();
      // Bound, because the method is called later without its object.
      const scan = transport.scanDevices?.bind(transport);
      this.state.setState({ canScan: scan !== undefined });
      // Loading the transport takes time, and a connect may have begun meanwhile. The question is
      // then still answered, but no scan is started.
      if (!scan || this.driver || this.connecting || generation !== this.generation) return scan !== undefined;
      if (this.state.getState().phase === 'error') this.state.setState({ phase: 'idle' });
      await this.scan.start(async (onDevices) => {
        await transport.initialize();
        return scan(this.pickerOptions(transport), onDevices);
      });
      return true;
    } catch (error) {
      if (generation === this.generation) {
        this.state.setState({ phase: 'error', error: connectionFailureText(messageOf(error), '') });
      }
      throw error;
    }
  }

  stopScan(): Promise<void> {
    return this.scan.stop();
  }

  async requestState(): Promise<void> {
    if (!this.driver) throw new Error(NOT_CONNECTED);
    await this.driver.requestState();
  }

  /** Takes the cube for solved, without telling it. */
  resetState(): void {
    this.tracker.resetState();
  }

  /** Takes back what the cube's clock has drifted; the next move counts from its arrival. */
  resetClock(): void {
    this.tracker.resetClock();
  }

  get canResetDeviceState(): boolean {
    const { phase, model } = this.state.getState();
    return phase === 'connected' && !isLegacyModel(model);
  }

  /** Tells the cube that it is solved, and waits for it to agree. Turns made meanwhile are tracked and not passed on. */
  async resetDeviceState(): Promise<void> {
    const { driver } = this;
    if (!driver?.resetDeviceState || !this.canResetDeviceState) throw new Error('Device calibration unavailable');
    if (this.calibrating) throw new Error(CALIBRATION_RUNNING);
    this.calibrating = true;
    try {
      // Comes before the cube is told, so that turns made while it answers are applied to a solved
      // cube.
      this.tracker.resetState();
      await driver.resetDeviceState();
      if (driver !== this.driver) throw new Error('Cube connection changed');
      this.tracker.resetClock();
      // `calibrating` is still up, so this refreshes the live store and cannot pass on a solve.
      this.tracker.republish();
    } finally {
      // With another driver in place the flag was already lowered by `dropCube`, and may have been
      // raised again for the new cube.
      if (driver === this.driver) this.calibrating = false;
    }
  }

  private pickerOptions(transport: CubeTransport) {
    return smartCubePickerOptions(this.options.language(), transport.getServices !== undefined);
  }

  /** Starts the model's driver, and ends with the cube's first valid state. */
  private async follow(transport: CubeTransport, device: BleDevice, model?: SmartCubeModel): Promise<void> {
    // An old MoYu cube never tells its state: it is taken to be solved.
    const run = this.tracker.open({ publishInitialState: model === 'moyu' });
    // Never resolves. `dropCube` rejects it, which ends whichever wait is running: the address
    // prompt, the driver's connect or the first state. Once those races are settled, a rejection
    // changes nothing.
    const abandoned = new Promise<never>((_, reject) => (this.abandon = reject));
    let onFirstState = () => {};
    const firstState = new Promise<void>((resolve) => (onFirstState = resolve));
    if (model === 'moyu') onFirstState();

    let typedMac = this.typedMacs.get(device.id);
    // Taken out for the attempt and put back only after a valid state. An address that led nowhere
    // is thus asked for again next time.
    this.typedMacs.delete(device.id);
    // Closing the tracker makes the run stale, so late reports from a dropped driver go unheard.
    const whileTracked =
      <Args extends unknown[]>(listener: (...args: Args) => void) =>
      (...args: Args) => {
        if (run.isCurrent()) listener(...args);
      };
    const callbacks: SmartCubeDriverCallbacks = {
      onNeedMac: async (name) => {
        // The answer is kept for the rest of the attempt, so a driver that asks twice shows one
        // prompt.
        if (run.isCurrent()) typedMac ??= await Promise.race([this.askForMac(name), abandoned]);
        return typedMac;
      },
      onDisconnect: whileTracked(() => {
        this.options.onConnectionEvent?.({ kind: 'disconnected', reason: 'gatt-lost' });
        this.dropCube('idle', new Error(CONNECTION_CLOSED));
      }),
      onProtocolError: whileTracked((cause = new Error(PROTOCOL_ERROR)) => {
        this.options.onConnectionEvent?.({ kind: 'error', error: { code: 'protocol-error', retryable: true } });
        this.dropCube('error', cause);
      }),
      onMove: run.move,
      onState: (facelets) => {
        // Stickers that cannot be a cube are refused and the wait goes on. Once the promise is
        // resolved, further calls do nothing.
        if (run.adoptFacelets(facelets)) onFirstState();
      },
      onGyro: this.options.onGyro && whileTracked((quaternion, velocity) => this.hearGyro(quaternion, velocity)),
      onStatus: whileTracked((status) => this.hearStatus(status)),
    };

    // Stored before it connects, so that `dropCube` can disconnect a driver that is still half
    // way.
    this.driver = createCubeDriver(model, transport, callbacks, this.options.keys);
    await Promise.race([abandoned, this.driver.connect(device)]);
    let timer: ReturnType<typeof setTimeout> | undefined;
    const tooLate = new Promise<never>((_, reject) => {
      // The eight seconds begin when the driver's connect has resolved; the time that took is not
      // counted.
      timer = setTimeout(() => reject(new Error(NO_VALID_STATE)), FIRST_STATE_MS);
    });
    await Promise.race([abandoned, firstState, tooLate]).finally(() => clearTimeout(timer));
    if (typedMac) this.typedMacs.set(device.id, typedMac);
  }

  private askForMac(deviceName: string): Promise<string | undefined> {
    return new Promise((answer) => {
      // Compares the object itself, so a prompt that has been replaced or cleared can neither
      // remove its successor nor disconnect another cube.
      const isShown = () => this.state.getState().macPrompt === macPrompt;
      const macPrompt: SmartCubeMacPrompt = {
        deviceName,
        onSubmit: (text) => {
          if (isShown()) this.state.setState({ macPrompt: undefined });
          answer(normalizeMac(text));
        },
        onCancel: () => {
          // The promise stays unanswered. `disconnect` rejects `abandoned`, and that ends the race
          // in `onNeedMac`.
          if (isShown()) void this.disconnect();
        },
      };
      this.state.setState({ macPrompt });
    });
  }

  private hearGyro(quaternion: Quaternion, velocity?: AngularVelocity): void {
    this.quaternion.current = quaternion;
    // Written once per cube, since gyro packets keep coming and each write would wake the
    // listeners of `state`.
    if (!this.state.getState().hasGyro) this.state.setState({ hasGyro: true });
    this.options.onGyro?.(quaternion, performance.now(), velocity);
  }

  private hearStatus(status: SmartCubeStatus): void {
    this.live.setState({ status });
    const { model, battery } = this.state.getState();
    // The protocol reported by the driver replaces the model guessed from the name. Writing only
    // on a change keeps repeated statuses out of `state`.
    if (model !== status.protocol || battery !== status.battery) {
      this.state.setState({ model: status.protocol, battery: status.battery });
    }
  }

  private async giveUp(error: unknown, deviceName: string): Promise<void> {
    const message = messageOf(error);
    this.options.onConnectionEvent?.({ kind: 'error', error: { code: 'connection-failed', message, retryable: true } });
    // `disconnect` sets the phase to idle, so the error can only be shown after it. If another
    // connect or disconnect comes during the release, the generation has moved on and the old
    // error is not shown.
    const released = this.disconnect();
    const { generation } = this;
    await released;
    if (generation === this.generation) {
      this.state.setState({ phase: 'error', error: connectionFailureText(message, deviceName) });
    }
  }

  /** Drivers leave one after the other, and a connect waits for all of them. */
  private dropCube(phase: 'idle' | 'error', reason: Error): void {
    const { driver } = this;
    // Uses the local `driver`, because the field is cleared before the chained call runs.
    if (driver) this.driversGone = this.driversGone.then(() => driver.disconnect());
    this.driver = undefined;
    this.calibrating = false;
    this.abandon?.(reason);
    this.quaternion.current = undefined;
    this.state.setState({ ...noCube, phase });
    this.tracker.close();
    // Closing the tracker empties the stickers and the last move through `onChange`; the status is
    // not part of its snapshot and has to be cleared here.
    this.live.setState({ status: undefined });
  }
}
