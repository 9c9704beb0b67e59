/*
 * Builds the menu of timing devices. A hook for each kind yields a row or undefined;
 * DeviceControls takes the rows in the order of the adapter registry, adds id, kind and label, and
 * hands them to DeviceCenter. Choosing a row connects nothing here, it opens that device's
 * overlay. Whether the menu itself is open is read from the root state, not kept here.
 */
import { useStore } from 'zustand';
import { DeviceCenter, type DeviceCenterItem } from '../../devices/center/device-center.tsx';
import { deviceCenterLabels as labels } from '../../devices/device-words.ts';
import { createInputAdapterRegistry, INPUT_ADAPTERS, type TimerDeviceKind } from '../../devices/input-adapters.ts';
import type { ExternalTimerKind } from '../../devices/timer-devices.ts';
import { useApp, useCopy, useRoot } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { isSolo, languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { devicesOf, timerOverlays } from './root-devices.ts';

/** Nothing where the host does not offer that kind of device. */
export type DeviceRow = Pick<DeviceCenterItem, 'active' | 'detail' | 'disabled' | 'onSelect'> | undefined;

/**
 * All hooks run before the first early return, useRoot(isSolo) included as it stands left of the
 * &&, so React meets them in the same order at each render.
 */
function useTimerRow(kind: ExternalTimerKind): DeviceRow {
  const services = useApp();
  const language = useRoot(languageOf);
  const isStackmat = kind === 'stackmat';
  const active = useStore(devicesOf(services).timerLinks, (links) => links[kind]);
  // A battle hears only the cube. A timer that is still connected keeps its row, to be let go.
  if (!useRoot(isSolo) && !active) return undefined;
  if (!(isStackmat ? services.host.createStackmatSource : services.host.createBleTransport)) return undefined;
  const detail = active ? labels[isStackmat ? 'listening' : 'connected'][language] : undefined;
  return { active, detail, onSelect: () => setOverlayOpen(services.root, true, timerOverlays[kind]) };
}

/**
 * Unlike a timer's row this one never vanishes: without Bluetooth it stays, disabled, with the
 * reason as its detail.
 */
function useCubeRow(): DeviceRow {
  const services = useApp();
  const language = useRoot(languageOf);
  const copy = useCopy();
  const { phase, deviceName } = useStore(devicesOf(services).cubeLink);
  if (!services.host.createBleTransport) {
    return { active: false, disabled: true, detail: labels.noBluetooth[language], onSelect() {} };
  }
  const active = phase === 'connected';
  const underWay = phase === 'requesting' || phase === 'connecting' ? copy.connectingBluetooth : undefined;
  // A connected cube with an empty or missing name falls back to the word for connected.
  const detail = active ? deviceName || labels.connected[language] : underWay;
  return { active, detail, onSelect: () => setOverlayOpen(services.root, true, 'timer.smart-cube-device') };
}

/** The device center with the rows of this app. */
export function DeviceControls() {
  const language = useRoot(languageOf);
  const { root } = useApp();
  const isOpen = useRoot((state) => state.openOverlay === 'timer.device-menu');
  const rows: Partial<Record<TimerDeviceKind, DeviceRow>> = {
    'smart-cube': useCubeRow(),
    'smart-timer': useTimerRow('smart-timer'),
    stackmat: useTimerRow('stackmat'),
  };
  const items = createInputAdapterRegistry({ adapterIds: Object.keys(rows), registrations: INPUT_ADAPTERS })
    .list()
    .flatMap(({ id, kind }) => {
      // An undefined row becomes an empty list, which flatMap drops, so the menu has no gap.
      const row = rows[id];
      return row ? [{ id, kind, label: labels[kind][language], ...row }] : [];
    });
  return (
    <DeviceCenter
      items={items}
      ariaLabel={labels.title[language]}
      menuLabel={labels.menu[language]}
      open={isOpen}
      onOpenChange={(open) => setOverlayOpen(root, open, 'timer.device-menu')}
    />
  );
}

export const subject: Subject = {
  places: { devices: DeviceControls },
  // Starting does nothing yet; the devices are released when the returned function is called.
  start: (services) => () => devicesOf(services).switch.releaseAll(),
};
