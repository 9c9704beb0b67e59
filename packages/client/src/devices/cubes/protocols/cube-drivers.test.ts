/*
 * Connects the GAN driver to simulated cubes over a simulated radio and checks which protocol it
 * settles on. The protocol is unknown before connecting and is read again afterwards. Two of the
 * cubes share one name and still get different answers, so the name cannot have decided.
 */
import { expect, test, vi } from 'vitest';
import { madeUpKeys } from '../simulators/simulated-cube.ts';
import { SimulatedGanV3Cube, SimulatedGanV4Cube } from '../simulators/simulated-gan-cubes.ts';
import { SimulatedGiikerCube } from '../simulators/simulated-legacy-cubes.ts';
import { SimulatedRadio } from '../simulators/simulated-radio.ts';
import { GanSmartCubeDriver } from './cube-drivers.ts';

test.each([
  ['gan-v3', new SimulatedGanV3Cube('GAN14 ui')],
  ['gan-v4', new SimulatedGanV4Cube('GiS-1234')],
  ['giiker', new SimulatedGiikerCube('GiS-1234')],
])('the services say that a cube speaks %s, whatever its name', async (protocol, cube) => {
  const radio = new SimulatedRadio(cube);
  const [onNeedMac, report] = [vi.fn(), vi.fn()];
  // One spy serves these callbacks, as nothing is asserted about them.
  const reports = { onDisconnect: report, onMove: report, onProtocolError: report, onState: report, onStatus: report };
  const driver = new GanSmartCubeDriver(radio, { onNeedMac, ...reports }, madeUpKeys);
  expect(driver.getProtocol()).toBeUndefined();
  await driver.connect(await radio.requestDevice());
  expect(driver.getProtocol()).toBe(protocol);
  await driver.disconnect();
});
