/** What every maker's driver is to the connection: the same few operations, and the same reports. */
import type { BleDevice, BleTransport } from '../../base/ble-transport.ts';
import type { FaceletString } from '../../puzzles/cube/facelet-cube.ts';
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import type { AngularVelocity } from '../bluetooth/bit-fields.ts';
import type { SmartCubeModel } from './cube-models.ts';

/** One that cannot list a device's services reaches only the newest GAN cubes. */
export type CubeTransport = Omit<BleTransport, 'getServices' | 'getMtu'> & Partial<Pick<BleTransport, 'getServices'>>;

export interface CubeMoveMetadata {
  /** A QiYi cube told of this move ahead of the state that it belongs to. */
  futureHistory?: boolean;
}

/** A face turn, and its time by the cube's own clock if it has one. */
export interface TimedMove {
  mv: string;
  ts?: number | undefined;
}

export interface SmartCubeStatus {
  protocol: SmartCubeModel;
  battery: number | undefined;
  /** The cube's counter; its latest timestamp (QiYi); or the number of moves received, where it has neither. */
  moveCounter: number;
  /** Held back until a missing one arrives. */
  pendingMoves: number;
  /** In a row. */
  badFrames: number;
  stateReady: boolean;
}

export type GyroListener = (quaternion: Quaternion, velocity?: AngularVelocity) => void;

export interface SmartCubeDriverCallbacks {
  onNeedMac(deviceName: string): Promise<string | undefined>;
  onDisconnect(): void;
  onMove(move: string, deviceTimestamp?: number, metadata?: CubeMoveMetadata): void;
  /** At most once; the cause only where it is better known than "undecodable". */
  onProtocolError(cause?: Error): void;
  onState(facelets: FaceletString): void;
  onGyro?: GyroListener | undefined;
  onStatus(status: SmartCubeStatus): void;
}

export interface SmartCubeDriver {
  connect(device: BleDevice): Promise<void>;
  disconnect(): Promise<void>;
  requestState(): Promise<void>;
  /** Tells the cube that it is solved. */
  resetDeviceState?(): Promise<void>;
}

export const CONNECTION_CLOSED = 'smart cube connection closed';
export const NOT_CONNECTED = 'smart cube is not connected';
export const CALIBRATION_RUNNING = 'Device calibration already in progress';
