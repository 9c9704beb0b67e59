/**
 * The smart cube of the root screen: its connection, and what its turns do to the timer and the scramble.
 *
 * It is made when first asked for and then stays, whatever is on the screen. Nothing here waits for a render.
 */
import { createStore } from 'zustand/vanilla';
import { shallow } from 'zustand/vanilla/shallow';
import { is3x3NonFmcEvent } from '../../catalogue/timer-events.ts';
import { autoReadyFlickMoves } from '../../devices/auto-ready-rules.ts';
import { buildDeviceKeys, MISSING_DEVICE_KEY } from '../../devices/bluetooth/device-keys.ts';
import { type LiveCubeSnapshot, LiveCubeState } from '../../devices/cubes/live-cube-state.ts';
import { SmartCubeAutoReady } from '../../devices/cubes/smart-cube-auto-ready.ts';
import { SmartCubeConnection, type SmartCubeConnectionEvent } from '../../devices/cubes/smart-cube-connection.ts';
import { type CubeMove, SmartCubeTimerController } from '../../devices/cubes/smart-cube-timer-controller.ts';
import { correctionScrambleBetween, solveStateToScramble } from '../../devices/cubes/state-solver.ts';
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import type { RecordedDevice } from '../../recon/recording/solve-recorder.ts';
import type { AppServices } from '../app-services.ts';
import { activeEvent, isSolo, languageOf, settingsOf } from '../core/root-selectors.ts';
import { screenCopyOf } from '../core/screen-copy.ts';
import { recapListener } from '../recon/recap-listener.ts';
import { CubeArming } from './cube-arming.ts';
import { autoReadyModeOf, type CubeContext, cubeContextOf, mayCubeArm } from './cube-context.ts';
import { CubeRecording } from './cube-recording.ts';
import { devicesOf } from './root-devices.ts';

/** A battle screen hears the cube in the single player's place. Times are by the page's monotonic clock. */
export interface SmartCubeHandlers {
  onMove(move: string, timestamp: number, facelets: string): void;
  onSolved(timestamp: number): void;
  onGyro?(quaternion: Quaternion, timestamp: number): void;
}

/** What the live view draws, beside the connection's facelets. */
export interface CubeViewState extends LiveCubeSnapshot {
  readonly displayedCalibration: Quaternion | undefined;
  readonly gyroTick: number;
}

export class RootCube {
  readonly connection: SmartCubeConnection;
  readonly view = createStore<CubeViewState>(() => ({
    moves: [],
    algAnchored: false,
    displayedCalibration: undefined,
    gyroTick: 0,
  }));
  /** Set by a battle screen for as long as it is shown. */
  smartCubeHandlers: SmartCubeHandlers | undefined;

  private readonly controller: SmartCubeTimerController;
  private readonly recording: CubeRecording;
  private readonly arming: CubeArming;
  private readonly autoReady: SmartCubeAutoReady;
  private readonly liveCubeTracker = new LiveCubeState({
    solve: solveStateToScramble,
    onChange: (snapshot) => this.view.setState(snapshot),
  });
  /** What the sensor reads with the cube in the solving position. */
  private calibrationReference: Quaternion | undefined;
  private context: CubeContext | undefined;
  /** What the controller last compared the cube with. */
  private told: readonly unknown[] = [];
  /** The timer and the root state change in the middle of a step; what follows from that waits for its end. */
  private isInStep = false;
  /** In a run that began with an earlier flick, as the timer did not show that it was armed. */
  private movesSinceFlick: number | undefined;

  constructor(private readonly services: AppServices) {
    const { host, root, timerDriver, queue, solving } = services;
    const settings = () => settingsOf(root.getState());
    this.arming = new CubeArming(timerDriver);
    this.autoReady = new SmartCubeAutoReady(
      () => (settings().bluetoothAutoReady !== 'still' || this.controller.isReadyToSolve) && this.arming.arm(),
    );
    this.recording = new CubeRecording(services, () => ({
      device: this.connectedCube,
      reference: this.calibrationReference,
      initial: this.connection.quaternion.current,
    }));
    this.controller = new SmartCubeTimerController({
      getPhase: () => timerDriver.machine.phase,
      isTimingEnabled: () => settings().timingEnabled,
      canStartAttempt: () => queue.canStartTimer,
      autoReadyOnScramble: () => settings().bluetoothAutoReady === 'scrambled',
      armFromCube: this.arming.arm,
      isArmedByCube: () => this.arming.isArmed,
      mayArmAgain: (turnedAt) => {
        const mode = settings().bluetoothAutoReady;
        const hadAsked = mode === 'scrambled' || (mode !== 'off' && this.autoReady.hadAsked(mode, turnedAt));
        if (mode === 'double-flick') this.movesSinceFlick = 0;
        return hadAsked && !this.arming.isDeclined;
      },
      cancelArm: () => {
        timerDriver.cancelArm();
        this.autoReady.setMode(undefined); // it may arm once more
      },
      startFromCube: timerDriver.startFromCube,
      stopFromCube: timerDriver.stopFromCube,
      recordMove: ({ move, timestamp }) => this.recording.recordMove(move, timestamp),
      onMove: ({ move, timestamp }) => {
        this.autoReady.move(move, timestamp);
        this.armIfFlickedAgain(timestamp);
      },
      onGuidanceChange: this.follow,
      solve: correctionScrambleBetween,
    });
    this.connection = new SmartCubeConnection({
      createTransport: host.createBleTransport,
      keys: buildDeviceKeys(),
      language: () => languageOf(root.getState()),
      onMove: (move, timestamp, facelets, metadata) => this.hearMove({ move, timestamp, facelets, metadata }),
      onSolved: (timestamp) => this.hearSolved(timestamp),
      onGyro: (quaternion, timestamp) => this.hearGyro(quaternion, timestamp),
      onConnectionEvent: (event) => this.tellOf(event),
    });

    const devices = devicesOf(services);
    devices.switch.join('smart-cube', () => this.connection.disconnect());
    solving.listeners.add(this.recording);
    solving.listeners.add(recapListener(root));
    timerDriver.subscribe(this.follow);
    this.connection.live.subscribe(({ facelets }, before) => facelets !== before.facelets && this.follow());
    this.connection.state.subscribe(({ phase, deviceName }) => {
      devices.cubeLink.setState({ phase, deviceName });
      this.follow();
    });
    root.subscribe((state, before) => {
      const hasLeft = activeEvent(state) !== activeEvent(before) && !is3x3NonFmcEvent(activeEvent(state));
      if (hasLeft && this.connectedCube) void this.connection.disconnect();
      this.follow();
    });
  }

  get connectedCube(): RecordedDevice | undefined {
    const { phase, model = 'gan-v4', deviceName } = this.connection.state.getState();
    return phase === 'connected' ? { model, name: deviceName } : undefined;
  }

  /** Other devices are let go first. A failure is told by the connection's event, unless the person gave up. */
  readonly connectSmartCube = async (deviceId?: string): Promise<void> => {
    const { root, changes } = this.services;
    const name = await devicesOf(this.services).switch.switchTo('smart-cube', () => this.connection.connect(deviceId));
    if (name !== undefined) changes.showToast(screenCopyOf(root).smartCubeConnected(name));
  };

  /** Says whether the transport can scan. */
  readonly scanSmartCubes = (): Promise<boolean> =>
    this.connection.scanDevices().catch((error) => {
      this.services.changes.showToast(screenCopyOf(this.services.root).smartCubeError);
      throw error;
    });

  readonly disconnectSmartCube = async (): Promise<void> => {
    await this.connection.disconnect();
    this.services.changes.showToast(screenCopyOf(this.services.root).smartCubeDisconnected);
  };

  readonly resetSmartCubeState = async (): Promise<void> => {
    if (this.connection.canResetDeviceState) await this.connection.resetDeviceState();
    else this.connection.resetState();
  };

  /** As the cube is held now, so it shall be drawn upright. */
  readonly onGyroUpdate = (): void => {
    const quaternion = this.connection.quaternion.current;
    if (quaternion && this.services.timerDriver.machine.phase !== 'running') this.calibrationReference = quaternion;
    this.view.setState(({ gyroTick }) => ({ displayedCalibration: quaternion, gyroTick: gyroTick + 1 }));
  };

  private hearMove(event: CubeMove & { facelets: string }): void {
    const { move, timestamp, facelets, metadata } = event;
    const state = this.services.root.getState();
    this.liveCubeTracker.move(move);
    if (!isSolo(state)) {
      if (this.connectedCube && !metadata?.futureHistory) this.smartCubeHandlers?.onMove(move, timestamp, facelets);
      return;
    }
    // The connection publishes the facelets right after this, and with that everything else follows.
    this.inStep(() => {
      const { guidancePenultimate, guidanceCompleted } = this.controller.move(event);
      const quaternion = this.connection.quaternion.current;
      if (guidancePenultimate && quaternion && settingsOf(state).autoCalibrateGyro) this.onGyroUpdate();
      if (guidanceCompleted) this.calibrationReference ??= quaternion;
    });
  }

  /** What looked like the first turns of the solve was the flick once more, and the solve is yet to come. */
  private armIfFlickedAgain(turnedAt: number): void {
    if (this.movesSinceFlick === undefined || this.services.timerDriver.machine.phase !== 'running') return;
    this.movesSinceFlick++;
    if (this.movesSinceFlick !== autoReadyFlickMoves.length || !this.autoReady.hadAsked('double-flick', turnedAt))
      return;
    this.services.timerDriver.reset();
    this.arming.arm();
  }

  private hearSolved(timestamp: number): void {
    if (isSolo(this.services.root.getState())) this.inStep(() => this.controller.solved(timestamp));
    else this.smartCubeHandlers?.onSolved(timestamp);
    this.follow();
  }

  private hearGyro(quaternion: Quaternion, timestamp: number): void {
    const { root, timerDriver } = this.services;
    if (!isSolo(root.getState())) this.smartCubeHandlers?.onGyro?.(quaternion, timestamp);
    else if (timerDriver.machine.phase === 'running') this.recording.recordGyro(quaternion, timestamp);
  }

  private tellOf(event: SmartCubeConnectionEvent): void {
    const { root, changes } = this.services;
    if (event.kind === 'disconnected') changes.showToast(screenCopyOf(root).smartCubeDisconnected);
    // Waking the cube would not help with a missing key, which the dialog explains.
    else if (event.error.message !== MISSING_DEVICE_KEY) changes.showToast(screenCopyOf(root).smartCubeError);
  }

  private inStep(step: () => unknown): void {
    this.isInStep = true;
    try {
      step();
    } finally {
      this.isInStep = false;
    }
  }

  /** Brings everything in step with the connection, the timer and the root state. Cheap when nothing has changed. */
  private readonly follow = (): void => {
    if (this.isInStep) return;
    this.inStep(() => this.tellController());
    this.publishGuidance();
  };

  private tellController(): void {
    const { root, timerDriver } = this.services;
    const { controller, connectedCube, context: before } = this;
    const { facelets } = this.connection.live.getState();
    const context = connectedCube && cubeContextOf(root.getState(), before);
    this.context = context;
    if (!connectedCube && root.getState().smartCubeConnected) {
      timerDriver.cancelArm();
      this.view.setState({ displayedCalibration: undefined });
    }
    this.arming.follow(context === before && mayCubeArm(this.services));
    const isHeldOtherwise = context?.orientation !== before?.orientation;
    if (isHeldOtherwise && context && before) timerDriver.cancelArm();
    if (isHeldOtherwise || context?.scramble !== before?.scramble) this.calibrationReference = undefined;

    this.liveCubeTracker.setConnection(connectedCube?.name);
    this.liveCubeTracker.observeFacelets(facelets);
    controller.setContext(context);
    controller.setConnected(connectedCube !== undefined);
    const { phase } = timerDriver.machine;
    controller.setRunning(phase === 'running');
    if (phase !== 'running') this.movesSinceFlick = undefined;
    const [toldFacelets, , toldPhase] = this.told;
    // A run that the cube starts needs the clock that has stamped its first turn.
    const isStartedByHand = phase === 'running' && facelets === toldFacelets;
    if (toldPhase === 'running' ? phase === 'stopped' : isStartedByHand) this.connection.resetClock();
    const telling = [facelets, context, phase];
    if (facelets && telling.some((input, place) => input !== this.told[place])) controller.syncFacelets(facelets);
    this.told = telling;
    this.autoReady.setMode(connectedCube && autoReadyModeOf(this.services));
  }

  private publishGuidance(): void {
    const { root } = this.services;
    const { context } = this;
    const now = {
      smartCubeConnected: this.connectedCube !== undefined,
      cubeGuidance: context && { ...this.controller.getGuidanceSnapshot(), scramble: context.shownScramble },
    };
    const { smartCubeConnected, cubeGuidance } = root.getState();
    if (smartCubeConnected !== now.smartCubeConnected || !shallow(cubeGuidance, now.cubeGuidance)) root.setState(now);
  }
}

const made = new WeakMap<AppServices, RootCube>();

export function cubeOf(services: AppServices): RootCube {
  const cube = made.get(services) ?? new RootCube(services);
  made.set(services, cube);
  return cube;
}
