/** Which protocol a cube speaks, told by its name and, for GAN, better by its services. */
import type { BleDeviceRequest, BlePickerLabels } from '../../base/ble-transport.ts';
import type { Language } from '../../base/localized-text.ts';

export type GanModel = 'gan-v2' | 'gan-v3' | 'gan-v4';
export type LegacyModel = 'giiker' | 'gocube' | 'moyu';
export type SmartCubeModel = GanModel | 'moyu32' | 'qiyi' | LegacyModel;

/**
 * Rests on the prefix alone, so a model added to GanModel needs "gan-" too, and no other model may
 * have it.
 */
export const isGanModel = (model?: SmartCubeModel): model is GanModel => model?.startsWith('gan-') === true;
export const isLegacyModel = (model?: SmartCubeModel): model is LegacyModel =>
  model === 'giiker' || model === 'gocube' || model === 'moyu';

/** The full form of a 16-bit UUID. */
export const shortUuid = (digits: string): string => `0000${digits}-0000-1000-8000-00805f9b34fb`;

/**
 * Keep these in lower case: findByUuid lowers only the device's side before it compares.
 */
export const cubeServices = Object.freeze({
  'gan-v2': '6e400001-b5a3-f393-e0a9-e50e24dc4179',
  'gan-v3': '8653000a-43e6-47b7-9cb0-5fc21d4ae340',
  'gan-v4': '00000010-0000-fff7-fff6-fff5fff4fff0',
  moyu32: '0783b03e-7735-b5a0-1760-a305d2795cb0',
  qiyi: shortUuid('fff0'),
  giiker: shortUuid('aadb'),
  giikerBattery: shortUuid('aaaa'),
  gocube: '6e400001-b5a3-f393-e0a9-e50e24dcca9e',
  moyu: shortUuid('1000'),
});

/**
 * Includes the Giiker battery service, which stands for no model; in a browser, a page reaches
 * only the services it has asked for.
 */
export const SMART_CUBE_SERVICES: readonly string[] = Object.values(cubeServices);

export const SMART_CUBE_NAME_PREFIXES: readonly string[] = [
  ...['GAN', 'MG', 'AiCube', 'Gi', 'WCU_MY3', 'QY-QYSC', 'XMD-TornadoV4-i'],
  ...['Mi Smart Magic Cube', 'Hi-', 'GoCube', 'Rubik', 'MHC', 'MoYu', 'MY-'],
];

/** The first that fits holds, so a Giiker cube named "Gi…" passes for a GAN until its services are seen. */
const nameTests: readonly (readonly [SmartCubeModel, RegExp])[] = [
  ['moyu32', /^\s*WCU_MY3/i],
  ['qiyi', /^\s*(QY-QYSC|XMD-TornadoV4-i)/i],
  ['gan-v4', /^(GAN-?(1[2-9]|Mini)|MG-|AiCube)/i],
  ['gan-v3', /^(GAN-?(356|i)|Gi[CSBM3]?-)/i],
  ['gan-v2', /^(GAN|MG|AiCube|Gi)/i],
  ['giiker', /^\s*(Gi|Mi Smart Magic Cube|Hi-)/],
  ['gocube', /^\s*(GoCube|Rubik)/i],
  ['moyu', /^\s*(MHC|MoYu|MY-)/i],
];

/**
 * The order of the tests matters, as the later GAN ones are wider: "GAN12" gives gan-v4, "GAN356"
 * gan-v3, and "GAN11" falls through to gan-v2. A name that fits no test gives undefined.
 */
export const smartCubeModelFromName = (name: string): SmartCubeModel | undefined =>
  nameTests.find(([, test]) => test.test(name))?.[0];

export const findByUuid = <Item extends { uuid: string }>(items: readonly Item[] | undefined, uuid: string) =>
  items?.find((item) => item.uuid.toLowerCase() === uuid);

/**
 * Goes by the order of the models, not of the services, so a cube that lists both the v4 and the
 * v2 service counts as gan-v4. Without any of the three there is no answer.
 */
export const ganModelFromServices = (services: readonly { uuid: string }[]): GanModel | undefined =>
  (['gan-v4', 'gan-v3', 'gan-v2'] as const).find((model) => findByUuid(services, cubeServices[model]));

const pickerLabels: Readonly<Record<Language, BlePickerLabels>> = {
  en: {
    scanning: 'Scanning for a smart cube…',
    cancel: 'Cancel',
    availableDevices: 'Available devices',
    noDeviceFound: 'No device found',
  },
  zh: { scanning: '正在扫描智能魔方…', cancel: '取消', availableDevices: '可用设备', noDeviceFound: '没有发现设备' },
};

/**
 * Manufacturer data is requested because a GAN cube's address may have to be read from it. With
 * canListServices the request covers all the name prefixes and services; otherwise it keeps to the
 * one prefix "GAN" and names just the gan-v4 service as optional.
 */
export const smartCubePickerOptions = (language: Language, canListServices: boolean): BleDeviceRequest => ({
  captureManufacturerData: true,
  namePrefix: 'GAN',
  pickerLabels: pickerLabels[language],
  ...(canListServices
    ? { namePrefixes: SMART_CUBE_NAME_PREFIXES, services: SMART_CUBE_SERVICES, optionalServices: SMART_CUBE_SERVICES }
    : { optionalServices: [cubeServices['gan-v4']] }),
});
