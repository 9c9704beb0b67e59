/** The smart cube's dialog. Opening it looks for a cube; closing it gives up whatever has not connected yet. */
import { useStore } from 'zustand';
import { SmartCubeDeviceDialog } from '../../devices/cubes/screens/smart-cube-device-dialog.tsx';
import type { AppServices } from '../app-services.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { languageOf } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import type { Subject } from '../core/subject-loader.ts';
import { cubeOf } from './root-cube.ts';
import { devicesOf } from './root-devices.ts';

function SmartCube() {
  const services = useApp();
  const cube = cubeOf(services);
  const language = useRoot(languageOf);
  const copy = useScreenCopy();
  const state = useStore(cube.connection.state);
  // While there are no facelets the dialog gets undefined instead of live.solved, so a cube whose
  // state is not yet known is shown neither as solved nor as unsolved.
  const solved = useStore(cube.connection.live, (live) => (live.facelets ? live.solved : undefined));
  return (
    <SmartCubeDeviceDialog
      language={language}
      snapshot={{ ...state, protocol: state.model, solved }}
      availableDevices={state.availableDevices}
      scanning={state.scanning}
      connectionFailure={state.phase === 'error' ? (state.error?.[language] ?? copy.smartCubeError) : undefined}
      macPrompt={state.macPrompt}
      onClose={() => closeLayer(services.root, 'timer.smart-cube-device')}
      onConnect={cube.connectSmartCube}
      onDisconnect={cube.disconnectSmartCube}
      onResetState={cube.resetSmartCubeState}
      onResetGyro={state.hasGyro ? cube.onGyroUpdate : undefined}
      onScan={state.canScan ? cube.scanSmartCubes : undefined}
    />
  );
}

/**
 * Starts a scan only from idle or error, so opening the dialog over a running or finished
 * connection leaves that connection as it is. The phase is read from the store at each call of
 * isIn, which lets the closing function judge by the phase at that moment.
 */
function openSmartCubeDialog(services: AppServices): () => void {
  const { connection, scanSmartCubes, connectSmartCube } = cubeOf(services);
  const isIn = (...phases: string[]) => phases.includes(connection.state.getState().phase);
  // The scan may settle after the dialog has closed. Without this flag a late answer that scanning
  // is not possible would still start a direct connection.
  let isOpen = true;
  if (isIn('idle', 'error')) {
    scanSmartCubes()
      .then((canScan) => (isOpen && !canScan ? connectSmartCube() : undefined))
      .catch(() => {}); // the dialog tells of a failure
  }
  return function closeSmartCubeDialog() {
    // The flag falls first, then the pending switch is abandoned, and last whatever is not
    // connected is disconnected. A cube in the connected phase stays connected after its dialog
    // has gone.
    isOpen = false;
    devicesOf(services).switch.abandon();
    if (!isIn('connected')) void connection.disconnect();
  };
}

export const subject: Subject = { places: { dialogs: SmartCube }, start: openSmartCubeDialog };
