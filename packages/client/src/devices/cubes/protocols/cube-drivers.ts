/** The drivers: each checks that the cube is of its kind, and starts its protocol on a link. */
import type { BleDevice } from '../../../base/ble-transport.ts';
import { type DeviceKeys, requireDeviceKey } from '../../bluetooth/device-keys.ts';
import { resolveCubeMac } from '../cube-mac.ts';
import {
  cubeServices,
  findByUuid,
  ganModelFromServices,
  isGanModel,
  isLegacyModel,
  type LegacyModel,
  type SmartCubeModel,
  smartCubeModelFromName,
} from '../cube-models.ts';
import {
  type CubeTransport,
  NOT_CONNECTED,
  type SmartCubeDriver,
  type SmartCubeDriverCallbacks,
} from '../smart-cube-driver.ts';
import { createGanCipher, createMoYu32Cipher, createQiYiCubeCipher, requireSomeGanKey } from './cube-ciphers.ts';
import { CubeLink, type CubeSession, ignoreFailure } from './cube-link.ts';
import { startGanSession } from './gan-session.ts';
import { startLegacySession } from './legacy-session.ts';
import { startMoYu32Session } from './moyu32-session.ts';
import { startQiYiSession } from './qiyi-session.ts';

/**
 * A labelled tuple, so that the constructor and the factory below can pass the three arguments on
 * as one rest parameter.
 */
type DriverNeeds = [transport: CubeTransport, callbacks: SmartCubeDriverCallbacks, keys: DeviceKeys];

/** Serves one connection. A missing key is noticed before the person is asked for an address. */
abstract class LinkedDriver implements SmartCubeDriver {
  /**
   * Set before the set-up begins, whereas the session is set only after it succeeds; disconnect
   * can therefore end a connection that is still being made.
   */
  private link: CubeLink | undefined;
  private session: CubeSession | undefined;
  /**
   * Settles when the set-up is over, whether it succeeded or not, and never rejects.
   */
  private setUpFinished: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly transport: CubeTransport,
    private readonly callbacks: SmartCubeDriverCallbacks,
    protected readonly keys: DeviceKeys,
  ) {}

  protected abstract setUp(link: CubeLink): Promise<CubeSession>;

  async connect(device: BleDevice): Promise<void> {
    this.link = new CubeLink(this.transport, device, this.callbacks);
    const settingUp = this.setUp(this.link);
    // This branch swallows the failure for disconnect's sake; the caller of connect still receives
    // it from the await below.
    this.setUpFinished = settingUp.catch(ignoreFailure);
    this.session = await settingUp;
  }

  async disconnect(): Promise<void> {
    const { link, session } = this;
    // Cleared before the first await, so a second disconnect finds no link to end, and
    // requestState fails from here on.
    this.link = this.session = undefined;
    // The farewell needs a living link, because writes are refused once it has ended.
    if (session?.beforeDisconnect) await session.beforeDisconnect().catch(ignoreFailure);
    link?.end();
    // A set-up still under way stops at its next check of the ended link. Releasing before that
    // could miss a subscription that is only just being made, and leave it running.
    await this.setUpFinished;
    await link?.release();
  }

  async requestState(): Promise<void> {
    if (!this.session) throw new Error(NOT_CONNECTED);
    await this.session.requestState();
  }

  protected async calibrate(): Promise<void> {
    // A session that offers no reset is refused with the same error as a missing session.
    if (!this.session?.resetDeviceState) throw new Error(NOT_CONNECTED);
    await this.session.resetDeviceState();
  }
}

/**
 * Makes the reset public. LegacySmartCubeDriver extends LinkedDriver directly and so has no such
 * method.
 */
abstract class CalibratingDriver extends LinkedDriver {
  resetDeviceState(): Promise<void> {
    return this.calibrate();
  }
}

const macOf = ({ device, callbacks }: CubeLink, brand: 'gan' | 'moyu32') =>
  resolveCubeMac(device, brand, callbacks.onNeedMac);

/** The services say which generation it is, or that it is a Giiker cube after all; every status tells the outcome. */
export class GanSmartCubeDriver extends CalibratingDriver {
  private protocol: SmartCubeModel | undefined;

  /** Nothing until the services are known. */
  getProtocol(): SmartCubeModel | undefined {
    return this.protocol;
  }

  protected async setUp(link: CubeLink): Promise<CubeSession> {
    const { name } = link.device;
    // Only a first guess: it admits the cube, and it serves as the model when the services do not
    // tell one.
    const named = smartCubeModelFromName(name);
    if (!isGanModel(named)) throw new Error('unsupported GAN protocol');
    // The key is checked first, so that nobody is asked for an address that could not be used.
    const findMac = () => {
      requireSomeGanKey(this.keys, name);
      return macOf(link, 'gan');
    };
    const mayBeGiiker = /^Gi/i.test(name);
    // A name that begins with "Gi" may belong to a Giiker cube, for which no address is looked up.
    // The question then waits until the services are known; for other names it is settled before
    // the link opens.
    const earlyMac = mayBeGiiker ? undefined : await findMac();
    await link.open();
    const services = (await link.services()) ?? [];
    const isGiiker = mayBeGiiker && findByUuid(services, cubeServices.giiker);
    // A cube named "GiS-1234" becomes giiker if that service is found; otherwise the GAN services
    // decide, and the name comes last.
    const model = isGiiker ? 'giiker' : (ganModelFromServices(services) ?? named);
    this.protocol = model;
    if (model === 'giiker') return startLegacySession(link, model, this.keys);
    // Still undefined here only for a "Gi" name that turned out to be a GAN cube.
    const cipher = createGanCipher(this.keys, model, earlyMac ?? (await findMac()), name);
    return startGanSession(link, model, cipher, ignoreFailure);
  }
}

/** For a transport that cannot list services. */
export class GanV4SmartCubeDriver extends CalibratingDriver {
  protected async setUp(link: CubeLink): Promise<CubeSession> {
    const { name } = link.device;
    if (smartCubeModelFromName(name) !== 'gan-v4') throw new Error('unsupported GAN protocol');
    // Without a list of services the generation rests on the name alone, so the exact key pair can
    // be demanded before the address.
    requireDeviceKey(this.keys, 'gan');
    const cipher = createGanCipher(this.keys, 'gan-v4', await macOf(link, 'gan'), name);
    await link.open();
    // This callback ends the link and reports a protocol error, where GanSmartCubeDriver passes
    // one that does nothing.
    return startGanSession(link, 'gan-v4', cipher, () => link.fail());
  }
}

export class MoYu32SmartCubeDriver extends CalibratingDriver {
  protected async setUp(link: CubeLink): Promise<CubeSession> {
    if (smartCubeModelFromName(link.device.name) !== 'moyu32') throw new Error('unsupported MoYu32 protocol');
    const bases = requireDeviceKey(this.keys, 'moyu32');
    const cipher = createMoYu32Cipher(bases, await macOf(link, 'moyu32'));
    await link.open();
    return startMoYu32Session(link, cipher);
  }
}

export class QiYiSmartCubeDriver extends CalibratingDriver {
  protected async setUp(link: CubeLink): Promise<CubeSession> {
    if (smartCubeModelFromName(link.device.name) !== 'qiyi') throw new Error('unsupported QiYi protocol');
    // The cipher takes the key as it is, so no address is looked up. The link is handed over
    // unopened, unlike in the other drivers.
    return startQiYiSession(link, createQiYiCubeCipher(requireDeviceKey(this.keys, 'qiyiCube')));
  }
}

export class LegacySmartCubeDriver extends LinkedDriver {
  constructor(
    private readonly model: LegacyModel,
    ...needs: DriverNeeds
  ) {
    super(...needs);
  }

  protected async setUp(link: CubeLink): Promise<CubeSession> {
    await link.open();
    return startLegacySession(link, this.model, this.keys);
  }
}

export function createCubeDriver(model: SmartCubeModel | undefined, ...needs: DriverNeeds): SmartCubeDriver {
  // Legacy models and the two other makers are told by the model alone. Everything else, an
  // undefined model included, goes to a GAN driver, which checks the name itself and throws if it
  // does not fit.
  if (isLegacyModel(model)) return new LegacySmartCubeDriver(model, ...needs);
  if (model === 'moyu32') return new MoYu32SmartCubeDriver(...needs);
  if (model === 'qiyi') return new QiYiSmartCubeDriver(...needs);
  const [transport] = needs;
  // Only a transport that can list services lets the driver tell the generations apart.
  return transport.getServices ? new GanSmartCubeDriver(...needs) : new GanV4SmartCubeDriver(...needs);
}
