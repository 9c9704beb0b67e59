/*
 * Draws the online battle in place of the timer: a lobby while the player has no seat, and the
 * room with its players, stage and dialogs once there is one. What is shown comes from the
 * battle's store and the phase of its timer machine; user actions go back as calls on `battle`,
 * whose store changes then redraw the screen. Only the lobby's event and the typed identity are
 * kept here, as both are needed before a room exists. At most one layer is open at a time, and the
 * parent is told of activity and of how to close that layer.
 */
import { type CSSProperties, type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import { siteOrigin } from '../../../base/build-addresses.ts';
import { isAttemptInactive } from '../../../base/timer-phase.ts';
import type { TimerSettings } from '../../../records/settings/timer-settings.ts';
import type { SolveRecord } from '../../../records/timer-records.ts';
import { ShellTopBar } from '../../../timer/surface/shell-top-bar.tsx';
import { Button } from '../../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../../ui/dialogs/timer-room-dialog.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import type { OnlineBattle } from '../online-battle.ts';
import type { PlayerIdentity } from '../room/battle-api.ts';
import type { RoomEvent } from '../room/room-state.ts';
import { RoomVideoStrip, useRoomVideo, VideoToggleButton } from '../video/room-video-strip.tsx';
import type { RoomVideoClient } from '../video/video-client.ts';
import { RoomAdminList } from './room-admin-list.tsx';
import { RoomEventChip } from './room-event-chip.tsx';
import { choiceOf, type IdentityChoice, identityOf, RoomIdentity, useAccountIdentity } from './room-identity.tsx';
import { RoomLobby } from './room-lobby.tsx';
import { RoomPlayers } from './room-players.tsx';
import { RoomQr } from './room-qr.tsx';
import { RoomRoundStatus } from './room-round-status.tsx';
import { RoomStage } from './room-stage.tsx';
import { RoomStandings } from './room-standings.tsx';
import { RoomToolbar } from './room-toolbar.tsx';
import { roomWords as words } from './room-words.ts';
import './online-battle-screen.css';
import './room-dialogs.css';

/** The callbacks that are told of a change keep their identity. */
export interface OnlineBattleScreenProps {
  battle: OnlineBattle;
  videoClient: RoomVideoClient;
  settings: TimerSettings;
  accountIdentity: PlayerIdentity | undefined;
  /**
   * Covers the stage just as an open layer does.
   */
  inputBlocked: boolean;
  /** Of a connected smart cube. */
  facelets: string | undefined;
  playersSelect: ReactNode;
  deviceControls: ReactNode;
  /**
   * Used for the recap beside the room, which is hidden while a solve is running.
   */
  renderRecordedSolve: (solve: SolveRecord) => ReactNode;
  writeClipboardText: (text: string) => Promise<unknown>;
  onActivityChange: (isActive: boolean) => void;
  /**
   * Receives the function that closes the open layer, or undefined when none is open and when the
   * screen goes away.
   */
  onOverlayCloseChange: (close: (() => void) | undefined) => void;
}

/** The frame of everything that is shown in place of the timer while "Online" is chosen. */
export function RoomWorkspace(props: {
  settings: TimerSettings;
  isSolving?: boolean;
  controls: ReactNode;
  actions?: ReactNode;
  children?: ReactNode;
}) {
  // The hold time is handed to the stylesheet as a custom property with its unit. React's style
  // type doesn't know such names, hence the cast.
  const { language, holdMs } = props.settings;
  return (
    <section
      className={`online-battle ${props.isSolving ? 'is-solving' : ''}`}
      style={{ '--timer-hold': `${holdMs}ms` } as CSSProperties}
      aria-label={screenCopy[language].battleOnlineTitle}
    >
      <ShellTopBar controls={props.controls} actions={props.actions} />
      {props.children}
    </section>
  );
}

/** The lobby, or the room that the player is in. */
export function OnlineBattleScreen(props: OnlineBattleScreenProps) {
  const { battle, settings, facelets, onActivityChange, onOverlayCloseChange } = props;
  const { language, precision } = settings;
  // `busy` may be missing from the store and then counts as false. The remaining fields stay
  // together in `view`, of which `error` is read below.
  const { seat, layer, countdown, recap, restoredName, busy = false, ...view } = useStore(battle.view);
  // The machine lives outside React, so its phase is read through a subscription. The snapshot is
  // the phase alone, so other changes in the driver don't redraw the screen by this route.
  const phase = useSyncExternalStore(battle.driver.subscribe, () => battle.driver.machine.phase);
  // Counts only until there is a seat; from then on the seat's event is shown and changed instead.
  const [lobbyEvent, setLobbyEvent] = useState<RoomEvent>('333');
  // Shared by the lobby and the rename dialog, so what is typed in one is what the other starts
  // from unless it is set anew.
  const [choice, setChoice] = useState<IdentityChoice>({ nickname: '' });
  const account = useAccountIdentity(props.accountIdentity);
  // Called without a seat too: hooks have to run in the same order on each render, so they all
  // stand above the early return for the lobby.
  const video = useRoomVideo(props.videoClient, seat);
  // An account identity takes precedence over whatever was typed.
  const identity = account ?? identityOf(choice, language);
  // Compared with undefined because a countdown that has reached 0 is still a countdown. While
  // this is true, the event chip and the toolbar are disabled.
  const isActive = !isAttemptInactive(phase) || countdown !== undefined;
  const close = () => battle.openLayer(undefined);

  // What `open` returns becomes the effect's cleanup, so the arrow must keep returning it.
  useEffect(() => battle.open(), [battle]);
  // Fills in the name of a restored membership. The check keeps an undefined name from wiping what
  // the player has typed.
  useEffect(() => {
    if (restoredName !== undefined) setChoice({ nickname: restoredName });
  }, [restoredName]);
  // The cleanup reports false on leaving, so the parent isn't left believing that an attempt is
  // still going on. It also runs before each new report, so a change is preceded by a false.
  useEffect(() => {
    onActivityChange(isActive);
    return () => onActivityChange(false);
  }, [isActive, onActivityChange]);
  // The closing function is wrapped in another only when a layer is open; otherwise undefined
  // itself is passed on.
  useEffect(() => {
    onOverlayCloseChange(layer && (() => battle.openLayer(undefined)));
    return () => onOverlayCloseChange(undefined);
  }, [battle, layer, onOverlayCloseChange]);

  // Built once and placed where the player is looking: in the lobby, inside an open dialog, or on
  // the stage.
  const error = view.error && (
    <p className="room-error" role="alert" data-no-timer="">
      {view.error[language]}
    </p>
  );
  const identityField = <RoomIdentity {...{ language, account, choice }} disabled={busy} onChange={setChoice} />;
  // The same chip serves lobby and room. It is locked once the player has a result, sits the round
  // out, or is behind the room; in the lobby it is never locked.
  const eventChip = (
    <RoomEventChip
      language={language}
      event={seat?.event ?? lobbyEvent}
      locked={seat !== undefined && (seat.result !== undefined || !seat.isParticipant || seat.isBehind)}
      disabled={isActive || busy}
      open={layer === 'picker'}
      onOpenChange={(isOpen) => battle.openLayer(isOpen ? 'picker' : undefined)}
      onChange={(event) => (seat ? battle.changeEvent(event) : setLobbyEvent(event))}
    />
  );

  // Below this return a seat is certain, so the code after it reads the room and the credentials
  // without further checks.
  if (!seat) {
    return (
      <RoomWorkspace settings={settings} controls={props.playersSelect}>
        <RoomLobby
          {...{ language, busy, error }}
          event={eventChip}
          identity={identityField}
          onCreate={() => battle.create(lobbyEvent, identity)}
          onJoin={(code) => battle.join(code, identity)}
        />
      </RoomWorkspace>
    );
  }

  const { room } = seat;
  const listing = { room, language, precision, currentPlayerId: seat.credentials.playerId };
  // Without a configured origin the page's own is used. The Chinese interface adds its path
  // prefix, so the invitation opens in the same language. The code is four digits and needs no
  // escaping.
  const url = `${siteOrigin ?? location.origin}${language === 'zh' ? '/zh' : ''}/timer?players=net&room=${room.code}`;
  const copyInvite = () => props.writeClipboardText(url);
  // Each dialog repeats the error inside itself, which is why the stage shows it only when no
  // layer or just the event picker is open: the picker doesn't go through here.
  const dialog = (title: string, content: ReactNode) => (
    <TimerRoomDialog title={title} language={language} className="room-dialog" onClose={close}>
      {error}
      {content}
    </TimerRoomDialog>
  );
  return (
    <RoomWorkspace
      settings={settings}
      isSolving={phase === 'running'}
      controls={
        <>
          {props.playersSelect}
          {eventChip}
        </>
      }
      actions={
        <>
          {props.deviceControls}
          <VideoToggleButton video={video} language={language} />
        </>
      }
    >
      <div className="room-layout">
        <div className="room-side">
          <RoomToolbar {...{ battle, seat, layer, language, copyInvite }} disabled={isActive} />
          <RoomPlayers
            {...listing}
            ownResult={seat.result}
            isOver={seat.isBehind}
            hideOwnTime={settings.hideTime}
            serverNowMs={() => battle.serverNowMs}
            onRename={
              account
                ? undefined
                : (player) => {
                    // Starts the rename dialog from the player's listed name instead of whatever
                    // was last typed. With an account this handler is not offered at all, as the
                    // typed choice would be ignored.
                    setChoice(choiceOf(player));
                    battle.openLayer('rename');
                  }
            }
          />
          <RoomVideoStrip video={video} language={language} />
          {recap && phase !== 'running' && <div className="room-report">{props.renderRecordedSolve(recap.solve)}</div>}
        </div>
        <RoomStage
          {...{ battle, seat, phase, countdown, settings, facelets }}
          isCovered={props.inputBlocked || layer !== undefined}
        >
          <RoomRoundStatus
            {...{ battle, seat, language }}
            idle={isAttemptInactive(phase)}
            countdown={countdown !== undefined}
            cubeAutoReadySuspended={facelets !== undefined}
          />
          {(layer === undefined || layer === 'picker') && error}
        </RoomStage>
      </div>
      {layer === 'admin' && dialog(words.admin[language], <RoomAdminList {...{ battle, seat, language, busy }} />)}
      {layer === 'standings' && dialog(words.standings[language], <RoomStandings {...listing} />)}
      {layer === 'qr' &&
        dialog(screenCopy[language].battleScanToJoin, <RoomQr code={room.code} {...{ url, language, copyInvite }} />)}
      {layer === 'rename' &&
        dialog(
          words.rename[language],
          <div className="room-lobby-row room-rename">
            {identityField}
            <Button tone="primary" disabled={busy} onClick={() => battle.rename(identity)}>
              {words.save[language]}
            </Button>
          </div>,
        )}
    </RoomWorkspace>
  );
}
