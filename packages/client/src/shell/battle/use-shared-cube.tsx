/*
 * Gives a local battle's screen the root's smart cube: whether it is connected, its facelets, the
 * device controls and a way to register handlers. Connection comes from the root store, the
 * holder's timer phase from the battle's store, and both decide whether the cube's live facelets
 * pass.
 */
import { useCallback } from 'react';
import { useStore } from 'zustand';
import type { LocalBattle } from '../../battle/local/local-battle.ts';
import type { BattleCube } from '../../battle/local/screen/battle-cube.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { Place } from '../core/places.tsx';
import { cubeOf } from '../devices/root-cube.ts';

const deviceControls = <Place name="devices" />;

/** The root's smart cube, for a local battle. While its holder solves, the cube's turns draw nothing. */
export function useSharedCube(battle: LocalBattle): BattleCube | undefined {
  const services = useApp();
  const cube = cubeOf(services);
  const isConnected = useRoot((state) => state.smartCubeConnected);
  const isInSolve = useStore(battle.view, (view) => view.battle.players[view.cubeHolder]?.timer.phase === 'running');
  // During the holder's solve this yields undefined at each turn, so the store hook sees no change
  // and nothing is drawn again.
  const facelets = useStore(cube.connection.live, (live) => (isConnected && !isInSolve ? live.facelets : undefined));
  const onSmartCubeHandlersChange = useCallback<BattleCube['onSmartCubeHandlersChange']>(
    (handlers) => {
      cube.smartCubeHandlers = handlers;
    },
    [cube],
  );
  // A host without a Bluetooth transport gives undefined here, after the hooks, which must run on
  // each render.
  return services.host.createBleTransport && { isConnected, facelets, deviceControls, onSmartCubeHandlersChange };
}
