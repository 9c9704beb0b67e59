/*
 * Shows past battle rounds in a dialog, either as a list under the standings or as one round in
 * detail. Only the id of the opened round is state; the round and its number are looked up again
 * on each render, so a round that disappears from the list leads back to the list view. The same
 * back function serves the dialog's close, the button in the detail view and the Back handling
 * outside. Deleting, clearing and exporting are left to callbacks.
 */
import { ChevronLeft, Trophy } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { timerEventName } from '../../../catalogue/timer-events.ts';
import { ScramblePreview } from '../../../pictures/scramble-preview.tsx';
import { formatSolveTime } from '../../../records/results/solve-results.ts';
import { effectiveTimeMs, type SolveRecord } from '../../../records/timer-records.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../../ui/dialogs/timer-room-dialog.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import { type LocalBattleRound, localBattlePlayerStats } from '../battle-rounds.ts';
import type { LocalBattleSettings } from '../battle-settings.ts';
import { battleWords as words } from './battle-words.ts';
import { ConfirmButton } from './confirm-button.tsx';
import './battle-dialogs.css';

type Precision = LocalBattleSettings['precision'];

export interface BattleHistoryProps {
  rounds: readonly LocalBattleRound[];
  playerCount: number;
  language: Language;
  precision: Precision;
  warning: ReactNode;
  onClose: () => void;
  /** Is told what Back does while the dialog is open. */
  onBackChange: (back: (() => void) | undefined) => void;
  onDelete: (id: string) => Promise<boolean>;
  onClear: () => Promise<boolean>;
  onExport: () => void;
}

/**
 * Language tags for Intl, which formats the dates. Each interface language needs an entry here.
 */
const locales = { en: 'en-US', zh: 'zh-CN' };

/**
 * A +2 penalty is marked by a plus sign behind the formatted time.
 */
const resultText = (solve: SolveRecord, precision: Precision): string =>
  formatSolveTime(effectiveTimeMs(solve), precision) + (solve.penalty === '+2' ? '+' : '');

export function BattleHistory(props: BattleHistoryProps) {
  const { rounds, language, onClose, onBackChange } = props;
  const [shownId, setShownId] = useState<string>();
  // With no round open, or with one that has been deleted, findIndex gives -1 and the lookup below
  // gives undefined, which selects the list.
  const index = rounds.findIndex(({ id }) => id === shownId);
  const round = rounds[index];
  // One step at a time: from a round to the list, and from the list out of the dialog.
  const back = round ? () => setShownId(undefined) : onClose;
  // Runs after every render, since back changes with the view and is a new function on each render
  // of the detail view. The cleanup withdraws the old function first, so none stays registered
  // once the dialog is gone.
  useEffect(() => {
    onBackChange(back);
    return () => onBackChange(undefined);
  });
  return (
    // Made anew for each view, which so begins at its top and with the focus inside.
    <TimerRoomDialog
      key={round?.id}
      title={words.history[language]}
      language={language}
      className="battle-dialog"
      onClose={back}
    >
      {props.warning}
      {round ? (
        <RoundDetail {...props} round={round} number={index + 1} onBack={back} />
      ) : (
        <RoundList {...props} onOpen={setShownId} />
      )}
    </TimerRoomDialog>
  );
}

/**
 * Takes the rounds in the order given and derives their numbers from it. A number is a position,
 * not a stored name: once round 2 of 5 is deleted, the former round 3 is listed as round 2.
 */
function RoundList(props: BattleHistoryProps & { onOpen: (id: string) => void }) {
  const { rounds, language, precision } = props;
  const { battlePlayer } = screenCopy[language];
  // Gives the date alone; the detail view adds the time of day.
  const dates = new Intl.DateTimeFormat(locales[language]);
  const actions = (
    <div className="battle-dialog-actions">
      <Button onClick={props.onExport}>CSV</Button>
      {rounds.length > 0 && (
        <ConfirmButton label={words.clearHistory[language]} language={language} action={props.onClear} />
      )}
    </div>
  );
  // The actions stay above the empty notice, so export can still be reached, while the clear
  // button is left out.
  if (rounds.length === 0) {
    return (
      <>
        {actions}
        <p className="muted">{words.noRounds[language]}</p>
      </>
    );
  }
  // The rows are numbered before they are reversed, so three rounds read Round 3, Round 2, Round 1
  // from the top. The reverse works on the array that map made and leaves the rounds prop as it
  // is. The dot between results is set before each player but id 0, which relies on player 0
  // coming first in the attempts.
  return (
    <>
      {actions}
      <table className="battle-standings">
        <thead>
          <tr>
            {[words.player, words.attempts, words.wins, words.best].map((head) => (
              <th key={head.en}>{head[language]}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {localBattlePlayerStats(rounds, props.playerCount).map(({ playerId, attempts, wins, bestMs }) => (
            <tr key={playerId}>
              <th scope="row">{battlePlayer(playerId + 1)}</th>
              <td>{attempts}</td>
              <td>{wins}</td>
              <td>{bestMs === undefined ? '—' : formatSolveTime(bestMs, precision)}</td>
            </tr>
          ))}
        </tbody>
      </table>
      {rounds
        .map(({ id, ts, attempts }, index) => (
          <button key={id} type="button" className="battle-round-row" onClick={() => props.onOpen(id)}>
            <b>{`${words.round[language]} ${index + 1}`}</b>
            <time>{dates.format(ts)}</time>
            <span>
              {attempts.map(({ playerId, solve }) => (
                <span key={playerId}>
                  {playerId > 0 && ' · '}
                  <span>{`${battlePlayer(playerId + 1)}: ${resultText(solve, precision)}`}</span>
                </span>
              ))}
            </span>
          </button>
        ))
        .reverse()}
    </>
  );
}

/**
 * Lists the attempts with a trophy for each winner, then the scrambles. Several players may be in
 * the winners list, and each of them gets the mark.
 */
function RoundDetail(props: BattleHistoryProps & { round: LocalBattleRound; number: number; onBack: () => void }) {
  const { round, language, precision, onBack } = props;
  // Keyed by event and scramble, so that a shared scramble is drawn once. Three players, two of
  // them on the same scramble and one on another event, give two sections, in the order in which
  // the attempts first name them.
  const scrambles = new Map(round.attempts.map(({ solve }) => [`${solve.event} ${solve.scramble}`, solve]));
  return (
    <div className="battle-round">
      <Button tone="quiet" className="battle-round-back" onClick={onBack}>
        <ChevronLeft className="icon" aria-hidden="true" />
        {words.backToRounds[language]}
      </Button>
      <h3>{`${words.round[language]} ${props.number}`}</h3>
      <time>{new Date(round.ts).toLocaleString(locales[language])}</time>
      {round.attempts.map(({ playerId, solve }) => (
        <p key={playerId} className="battle-attempt">
          <span>{`${screenCopy[language].battlePlayer(playerId + 1)} · ${timerEventName(solve.event, language)}`}</span>
          <b>{resultText(solve, precision)}</b>
          {round.winners.includes(playerId) && <Trophy className="icon" role="img" aria-label={words.wins[language]} />}
        </p>
      ))}
      {[...scrambles].map(([key, { event, scramble }]) => (
        <section key={key}>
          <h4>{`${words.scramble[language]} · ${timerEventName(event, language)}`}</h4>
          <p className="battle-round-scramble">{scramble}</p>
          <ScramblePreview
            {...{ event, scramble }}
            visualization="2D"
            height={100}
            ariaLabel={words.scramblePreview[language]}
          />
        </section>
      ))}
      <div className="battle-dialog-foot">
        <ConfirmButton
          label={words.deleteRound[language]}
          language={language}
          action={() => props.onDelete(round.id)}
          onDone={onBack}
        />
      </div>
    </div>
  );
}
