/*
 * Draws a whole local battle from two stores of LocalBattle, the view and the round history, and
 * turns each control into a call on the battle, whose next state draws the screen again. Timing
 * presses take another road: useBattleInput hears them on the window and passes them to
 * BattleHands, while the cells share one FrameClock for their digits. One layer may be open at a
 * time, and an open layer or a block from the app reaches both finger and cube input as isBlocked.
 * Layout effects start play and close the battle when the screen goes.
 */
import { type CSSProperties, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { Language } from '../../../base/localized-text.ts';
import type { TimerEventId } from '../../../catalogue/timer-events.ts';
import type { TimerSettings } from '../../../records/settings/timer-settings.ts';
import { screenCopy } from '../../../ui/screen-words.ts';
import { BattleHands } from '../battle-hands.ts';
import type { LocalBattleRound } from '../battle-rounds.ts';
import type { LocalBattleScramble, LocalBattleScrambleProvider } from '../battle-scrambles.ts';
import type { BattleLayoutKind, LocalBattleSettings } from '../battle-settings.ts';
import {
  activeBattlePlayers,
  battleWinners,
  isBattleBusy,
  isRoundComplete,
  isSharedScrambleHidden,
} from '../battle-state.ts';
import type { LocalBattle } from '../local-battle.ts';
import { type BattleCube, BattleCubeControls, useBattleCube } from './battle-cube.tsx';
import { BattleHistory } from './battle-history.tsx';
import { BattleLayout, useAutoBattleLayout } from './battle-layout.tsx';
import { BattlePreview, BattleStrip } from './battle-scramble.tsx';
import { BattleSettingsDialog } from './battle-settings-dialog.tsx';
import { type BattleLayer, BattleToolbar } from './battle-toolbar.tsx';
import { FrameClock } from './frame-clock.ts';
import { LocalBattlePlayerCell } from './player-cell.tsx';
import { useBattleInput } from './use-battle-input.ts';
import './local-battle-screen.css';

/** The callbacks that are told of a change keep their identity. */
export interface LocalBattleScreenProps {
  battle: LocalBattle;
  playerCount: number;
  scrambleProvider: LocalBattleScrambleProvider;
  language: Language;
  /** For the fonts and the picture. */
  appSettings: TimerSettings;
  inputBlocked: boolean;
  smartCube?: BattleCube | undefined;
  playersSelect: ReactNode;
  sourceSettings: (event: TimerEventId) => ReactNode;
  renderSource: (answer: LocalBattleScramble, event: TimerEventId) => ReactNode;
  onExportRounds: (rounds: readonly LocalBattleRound[]) => Promise<unknown>;
  onSettingsChange: (patch: Pick<TimerSettings, 'showCubePreview'>) => void;
  onActivityChange: (isBusy: boolean) => void;
  onOverlayCloseChange: (close: (() => void) | undefined) => void;
}

/** Two to four timers on one screen. It is drawn at each press; while time counts, the digits write themselves. */
export function LocalBattleScreen(props: LocalBattleScreenProps) {
  const { battle, playerCount, scrambleProvider, language, appSettings, onActivityChange, onOverlayCloseChange } =
    props;
  const copy = screenCopy[language];
  const { battle: state, keys, answer, ...view } = useStore(battle.view);
  const rounds = useStore(battle.history.rounds);
  // A state initializer runs once per mount, so the hands and the clock keep one identity. Made
  // anew at each render, they would restart the effects that depend on them.
  const [hands] = useState(() => new BattleHands(battle));
  const [clock] = useState(() => new FrameClock());
  const resting = useStore(hands.resting);
  const [layer, setLayer] = useState<BattleLayer>();
  const [layout, setLayout] = useState<BattleLayoutKind>('versus');
  const section = useRef<HTMLElement>(null);

  // The battle's own settings are completed by two values that live elsewhere: the layout in this
  // component's state and the picture switch in the app's settings. They are spread last, so they
  // win over fields of the same name in view.settings.
  const settings = { ...view.settings, layout, showImage: appSettings.showCubePreview };
  const players = activeBattlePlayers(state);
  // If the holder's index lies past the active players, the first player stands in: with
  // cubeHolder 3 and two players, players[3] is undefined and players[0] is taken.
  const holder = players[view.cubeHolder] ?? players[0]!;
  const isBusy = isBattleBusy(state);
  // Inspection counts as well as solving, since its time moves too. This value runs the frame
  // clock and makes the device controls inert; the toolbar and the app go by isBusy instead.
  const isCounting = players.some(({ timer }) => timer.phase === 'running' || timer.phase === 'inspecting');
  const isBlocked = props.inputBlocked || layer !== undefined;
  const winners = battleWinners(state);

  // The body only hands React a cleanup, so nothing happens on mount; close runs when the battle
  // is replaced or the screen unmounts.
  useLayoutEffect(() => () => battle.close(), [battle]);
  // Runs again when the number of players or the source of scrambles changes. Whatever play
  // returns serves as the effect's cleanup.
  useLayoutEffect(() => battle.play(playerCount, scrambleProvider), [battle, playerCount, scrambleProvider]);
  useAutoBattleLayout(playerCount, setLayout);
  useBattleInput(battle, hands, isBlocked);
  useBattleCube(battle, props.smartCube, isBlocked);
  // run returns its own stop, which React calls once nobody is counting, so no frames are
  // requested while the timers rest.
  useEffect(() => (isCounting ? clock.run() : undefined), [clock, isCounting]);
  // The cleanup also reports false at unmount, or the app would go on believing that a battle it
  // no longer shows is busy.
  useEffect(() => {
    onActivityChange(isBusy);
    return () => onActivityChange(false);
  }, [isBusy, onActivityChange]);
  // Reduced to a boolean so that the effect below runs again when the first hand comes to rest or
  // the last one leaves, not at each change of the list in between.
  const isHandResting = resting.length > 0;
  useEffect(() => {
    // The history answers for itself. With nothing open, a hand that has just stopped may hit Back too: nothing is meant.
    if (layer === 'history' || !(layer || isHandResting)) return;
    onOverlayCloseChange(() => setLayer(undefined));
    return () => onOverlayCloseChange(undefined);
  }, [layer, isHandResting, onOverlayCloseChange]);

  // A control that kept the focus would take the next Space or Enter for itself.
  const takeKeys = () => section.current?.focus({ preventScroll: true });
  // Runs on mount and whenever a block ends. The section's tabIndex of -1 lets it take the focus
  // from code without becoming a stop for the Tab key.
  useEffect(() => {
    if (!isBlocked) section.current?.focus({ preventScroll: true });
  }, [isBlocked]);

  // One patch can have three destinations: the battle gets it whole, the layout is kept here, and
  // the picture switch goes up to the app's settings. showImage is compared with undefined because
  // false is a real choice: { showImage: false } must arrive as showCubePreview false, and a plain
  // truth test would drop it.
  function changeSettings(patch: Partial<LocalBattleSettings>): void {
    battle.changeSettings(patch);
    if (patch.layout) setLayout(patch.layout);
    if (patch.showImage !== undefined) props.onSettingsChange({ showCubePreview: patch.showImage });
  }

  const showsScramble = !isSharedScrambleHidden(players);
  // The shared strip passes true; a cell's own strip passes whether its player holds the cube.
  // Only the holder's strip gets the facelets, so the others do not follow a cube that their
  // players are not turning.
  const strip = (isHolders: boolean) =>
    showsScramble && (
      <BattleStrip
        player={holder}
        language={language}
        font={appSettings.scrambleFont}
        fontScale={settings.scrambleScale}
        facelets={isHolders ? props.smartCube?.facelets : undefined}
        hasFailed={view.scrambleFailed}
        onRetry={() => battle.retryScramble()}
      >
        {answer && props.renderSource(answer, holder.event)}
      </BattleStrip>
    );
  // An empty scramble gives nothing to draw, so the picture waits until one is there.
  const preview = showsScramble && settings.showImage && holder.scramble !== '' && (
    <BattlePreview player={holder} language={language} prefer3D={appSettings.prefer3D} />
  );
  // isAlone asks for a strip and a picture inside the cell; when it is false the spread adds
  // nothing. The strip is made from the holder's scramble, whichever cell it stands in.
  const cell = (playerId: number, isAlone: boolean) => (
    <LocalBattlePlayerCell
      key={playerId}
      {...{ settings, rounds, language, clock }}
      {...(isAlone && { strip: strip(playerId === holder.id), preview })}
      player={state.players[playerId]!}
      typography={appSettings}
      isWinner={winners.includes(playerId)}
      isResting={resting.includes(playerId)}
      onPenalty={(penalty) => {
        battle.dispatch({ type: 'set-penalty', playerId, penalty });
        takeKeys();
      }}
    />
  );
  const warning = view.warning && (
    <p className="battle-warning" role="alert">
      {copy.actionFailed}
    </p>
  );
  // Shared by both dialogs. The warning is handed to the one that is open, and the section draws
  // it itself only when neither is, so it is not shown twice.
  const dialog = { language, playerCount: state.playerCount, warning, onClose: () => setLayer(undefined) };

  return (
    <section
      ref={section}
      className="local-battle"
      style={{ '--timer-hold': `${settings.holdMs}ms` } as CSSProperties}
      aria-label={copy.battleLocalTitle}
      tabIndex={-1}
    >
      <BattleLayout
        {...{ layout, cell }}
        playerCount={state.playerCount}
        flipTopRow={settings.flipTopRow}
        shared={
          <>
            {strip(true)}
            {preview}
          </>
        }
        toolbar={
          <BattleToolbar
            language={language}
            playersSelect={props.playersSelect}
            devices={
              // A dialog would stand between the players and their stops; the settings show these controls themselves.
              <div className="battle-devices" inert={isCounting}>
                {layer !== 'settings' && props.smartCube?.deviceControls}
              </div>
            }
            event={holder.event}
            status={isRoundComplete(state) ? copy.battleAllFinished : ''}
            disabled={isBusy}
            isPickerOpen={layer === 'picker'}
            onOpen={setLayer}
            onEvent={(event) => battle.chooseEvent(event)}
          />
        }
      />
      {layer === 'settings' && (
        <BattleSettingsDialog
          {...dialog}
          value={settings}
          onChange={changeSettings}
          source={props.sourceSettings(holder.event)}
          keys={keys.slice(0, state.playerCount)}
          onKeyChange={(playerId, key) => battle.assignKey(playerId, key)}
          devices={
            props.smartCube && (
              <BattleCubeControls
                {...{ language, players }}
                holder={holder.id}
                onHolderChange={(id) => battle.passCubeTo(id)}
                deviceControls={props.smartCube.deviceControls}
              />
            )
          }
          onReset={() => battle.resetAll()}
        />
      )}
      {layer === 'history' && (
        <BattleHistory
          {...dialog}
          rounds={rounds}
          precision={settings.precision}
          onBackChange={onOverlayCloseChange}
          onDelete={(id) => battle.deleteRound(id)}
          onClear={() => battle.clearRounds()}
          onExport={() => props.onExportRounds(rounds).catch(battle.warn)}
        />
      )}
      {layer !== 'settings' && layer !== 'history' && warning}
    </section>
  );
}
