/** Online rooms on the root screen. */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import { OnlineBattle, type Surroundings } from '../../battle/online/online-battle.ts';
import { pageWakefulness } from '../../battle/online/page-wakefulness.ts';
import { OnlineBattleScreen, RoomWorkspace } from '../../battle/online/screen/online-battle-screen.tsx';
import { createRoomVideoClient } from '../../battle/online/video/video-client.ts';
import { mobileApiUrl } from '../../server/addresses.ts';
import type { AppServices } from '../app-services.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer, openLayers } from '../core/layers.ts';
import { Place } from '../core/places.tsx';
import { settingsOf } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import { reportFailedPiece, type Subject } from '../core/subject-loader.ts';
import { cubeOf } from '../devices/root-cube.ts';
import { SolveReport } from '../recon/solve-report.tsx';
import { withWayBack } from './battle-boundary.tsx';
import { battleJournalOf } from './battle-journal.ts';
import { PlayersControl } from './players-control.tsx';
import { useBattleSeams } from './use-battle-seams.ts';

/**
 * Waits for the host's way to online rooms, builds an OnlineBattle on it and joins that to the
 * shell. The battle asks for settings, session and cube through a function, while a change in the
 * root store reaches its driver as a mere signal. The cube's handlers belong to the battle as long
 * as the room screen is mounted. Results go to the journal shared by the whole app, so they
 * outlast the view. Before the connection is there, or where the host offers none, an empty room
 * layout with the player selector stands in.
 */
const videoClient = createRoomVideoClient({ apiUrl: mobileApiUrl });

const withoutSoloActions = { onUseScramble: undefined, onMemoApply: undefined, onReconFeedback: undefined };

/**
 * Takes a snapshot of the root at the moment of the call, so it has to be called again for present
 * values.
 */
function surroundingsOf(services: AppServices): Surroundings {
  const { root } = services;
  const state = root.getState();
  const { holdMs, inspectionSec, recordGyro } = settingsOf(state);
  const covering = openLayers(state);
  return {
    ...{ holdMs, inspectionSec, recordGyro },
    sessionId: state.timerData?.database.activeSessionId ?? '',
    inputBlocked: covering.length > 0,
    device: cubeOf(services).connectedCube,
    // Closes the layers that were open when the snapshot was taken. With two open then,
    // `inputBlocked` is true and both are closed here; one opened since stays.
    uncover() {
      for (const id of covering) closeLayer(root, id);
    },
  };
}

function OnlineBattleView() {
  const services = useApp();
  const copy = useScreenCopy();
  const settings = useRoot(settingsOf);
  const [battle, setBattle] = useState<OnlineBattle>();
  useEffect(() => {
    services.host.netBattle?.().then(
      (net) =>
        setBattle(
          (made) =>
            made ?? new OnlineBattle(net, battleJournalOf(services), pageWakefulness, () => surroundingsOf(services)),
        ),
      (error) => reportFailedPiece(services, error, undefined),
    );
  }, [services]);

  // A component of its own, so that its hooks can count on a battle being there.
  if (battle) return <Rooms battle={battle} />;
  return (
    <RoomWorkspace settings={settings} controls={<PlayersControl />}>
      {!services.host.netBattle && <p className="room-lobby">{copy.battleOnlineUnavailable}</p>}
    </RoomWorkspace>
  );
}

function Rooms({ battle }: { battle: OnlineBattle }) {
  const services = useApp();
  const cube = cubeOf(services);
  const user = useRoot((state) => state.account.session?.user);
  const isConnected = useRoot((state) => state.smartCubeConnected);
  // The snapshot is a plain boolean, so a driver notice that doesn't cross into or out of
  // 'running' causes no render.
  const isSolving = useSyncExternalStore(battle.driver.subscribe, () => battle.driver.machine.phase === 'running');
  // In a solve the cube's turns draw nothing.
  const facelets = useStore(cube.connection.live, (live) => (isConnected && !isSolving ? live.facelets : undefined));
  // True between asking for a room and getting a seat. The player selector is disabled meanwhile,
  // so the mode can't be switched in the middle of entering.
  const isEntering = useStore(battle.view, ({ busy, seat }) => busy === true && !seat);
  // Subscribes to the whole root store, since settings, layers and the active session can all
  // alter what `surroundingsOf` answers.
  useEffect(() => services.root.subscribe(battle.driver.inputsChanged), [services, battle]);
  useEffect(() => {
    cube.smartCubeHandlers = battle.cubeHandlers;
    return () => {
      // Clears the slot only if it still holds this battle's handlers; otherwise a late cleanup
      // would cut off whoever took the cube over in between.
      if (cube.smartCubeHandlers === battle.cubeHandlers) cube.smartCubeHandlers = undefined;
    };
  }, [cube, battle]);

  return (
    <OnlineBattleScreen
      {...{ battle, videoClient }}
      {...useBattleSeams()}
      settings={useRoot(settingsOf)}
      accountIdentity={user && { name: user.name || `#${user.uid}`, wcaId: user.wcaId ?? undefined }}
      inputBlocked={useRoot((state) => openLayers(state).length > 0)}
      facelets={facelets}
      playersSelect={<PlayersControl disabled={isEntering} onLeave={() => battle.leave()} />}
      deviceControls={<Place name="devices" />}
      renderRecordedSolve={(solve) =>
        Boolean(solve.moves?.length) && <SolveReport key={solve.id} solve={solve} {...withoutSoloActions} />
      }
      writeClipboardText={(text) => services.host.writeClipboardText(text)}
    />
  );
}

export const subject: Subject = {
  places: { views: withWayBack(OnlineBattleView) },
  // Marks the outbox as in use from the start, before there is any result to wait in it.
  start({ root }) {
    root.setState({ outboxInUse: true });
    return () => {}; // results may wait long after the room was left
  },
};
