/** The solver's tables: while they are on their way, and once they are loaded. */
import {
  formatTableBytes,
  SOLVER_TABLES_BY_NEED,
  tableList,
  XCROSS_TABLES,
} from '@tavrinel/cross-engine/tables/catalogue.ts';
import {
  subscribeXCrossTableStatus,
  type XCrossTableStatus,
} from '@tavrinel/cross-engine/tables/cross-engine-tables.ts';
import { useEffect, useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { Spinner } from '../../../ui/controls/spinner.tsx';
import { TimerRoomDialog } from '../../../ui/dialogs/timer-room-dialog.tsx';
import { formatDuration } from '../search-times.ts';
import { poolNeedOf } from '../stage-methods.ts';
import { stageTexts } from '../stage-texts.ts';
import type { StagePanelProps } from './panel-props.ts';
import { useSeconds } from './use-seconds.ts';

/**
 * Shorter waits show just the spinner, without a number.
 */
const COUNT_FROM_SECONDS = 3;
/**
 * From here on the panel also offers to try again; the loading itself goes on until the button is
 * pressed.
 */
const SLOW_FROM_SECONDS = 15;

/**
 * A row without a value is dropped by `Facts`, so callers can list a fact before it is known. The
 * name doubles as the React key and must be unique within its list.
 */
type Fact = readonly [name: string, value: string | undefined];

const Facts = ({ facts }: { facts: readonly Fact[] }) => (
  <dl className="stage-facts">
    {facts
      .filter(([, value]) => value)
      .map(([name, value]) => (
        <div key={name}>
          <dt>{name}</dt>
          <dd>{value}</dd>
        </div>
      ))}
  </dl>
);

/**
 * Turns table names into rows ready to show, with the sizes and their sum already formatted as
 * text.
 */
function tableFacts(names: readonly string[]) {
  const { rows, total } = tableList(names);
  return { facts: rows.map(({ name, bytes }): Fact => [name, formatTableBytes(bytes)]), size: formatTableBytes(total) };
}

/**
 * Lists the tables being waited for: those for XCross while that is being prepared, otherwise
 * those that the method needs. The race between download and generation is shown for XCross and
 * for the `variant` need.
 */
export function LoadingPanel({ solver, state, language }: StagePanelProps) {
  const { isPreparingXCross, poolSize } = state;
  const texts = stageTexts[language];
  // Counts from the mounting of this panel, so the parent decides through its key when a new wait
  // begins.
  const seconds = useSeconds();
  const need = poolNeedOf(state.method);
  const { facts, size } = tableFacts(isPreparingXCross ? XCROSS_TABLES : SOLVER_TABLES_BY_NEED[need]);
  return (
    <div className="stage-loading">
      <p className="stage-loading-title">
        <Spinner />
        <span role="status">{isPreparingXCross ? texts.preparingXCross : texts.loadingSolver}</span>
        {seconds >= COUNT_FROM_SECONDS && `${seconds}s`}
      </p>
      {(isPreparingXCross || need === 'variant') && <TableRace language={language} />}
      <Facts facts={facts} />
      {facts.length > 0 && <p>{texts.tableTotal(facts.length, size) + (poolSize ? texts.copies(poolSize) : '')}</p>}
      {seconds >= SLOW_FROM_SECONDS && (
        <p>
          {texts.stillPreparing}
          <Button tone="quiet" onClick={() => solver.retry()}>
            {texts.retry}
          </Button>
        </p>
      )}
    </div>
  );
}

/**
 * Picks the key of the text. Outside the race there is only reading from the cache or being ready;
 * within it, a side that failed leaves the other as the only one named.
 */
function raceText({ phase, generation, download }: XCrossTableStatus) {
  if (phase !== 'racing') return phase === 'cache' ? 'readingCache' : 'tableReady';
  return generation === 'failed' ? 'onlyDownloading' : download === 'failed' ? 'onlyGenerating' : 'racing';
}

function TableRace({ language }: { language: Language }) {
  const [status, setStatus] = useState<XCrossTableStatus>();
  // The subscription returns its own cleanup, which ends it when the panel goes away. Until the
  // first status arrives, nothing is drawn.
  useEffect(() => subscribeXCrossTableStatus(setStatus), []);
  if (!status) return null;
  const texts = stageTexts[language];
  const { phase, download, loaded, total } = status;
  // For 3 of 8 bytes this is 37.5, rounded to 38, and the cap holds it at 100 should more arrive
  // than announced. With a total of 0 the result is no usable number, but then both the bar and
  // the text below leave it out.
  const percent = Math.min(100, Math.round((loaded / total) * 100));
  // The loaded part is counted in units of 1024 × 1024 bytes with one decimal, so 1572864 bytes
  // read as 1.5. Without a known total only the loaded amount is given.
  const amount = total
    ? `${(loaded / 1024 ** 2).toFixed(1)} / ${formatTableBytes(total)} (${percent}%)`
    : formatTableBytes(loaded);
  return (
    <>
      <p>{texts[raceText(status)]}</p>
      {phase === 'racing' && download !== 'failed' && (
        <p>
          {total > 0 && <progress max={100} value={percent} aria-label={texts.download} />}
          {`${texts.download} ${download === 'verifying' ? texts.verifying : ''}${amount}`}
        </p>
      )}
    </>
  );
}

export function SolverInfoDialog({ state, language, onClose }: StagePanelProps & { onClose: () => void }) {
  const { totalMs, enumeration } = state;
  const texts = stageTexts[language];
  // The XCross tables are added only once `hasXCross` is set, so the count and the total in the
  // heading match the list below it.
  const loaded = [...SOLVER_TABLES_BY_NEED[poolNeedOf(state.method)], ...(state.hasXCross ? XCROSS_TABLES : [])];
  const { facts, size } = tableFacts(loaded);
  // The two times are undefined until they have been measured, and their rows stay out until then.
  // The engine row is always there, with an ellipsis in place of an unknown pool size.
  return (
    <TimerRoomDialog title={texts.info} language={language} onClose={onClose} className="stage-info">
      <Facts
        facts={[
          [texts.engine, `${texts.engineName} · ${texts.ways(state.poolSize ?? '…')}`],
          [texts.sixViewTime, totalMs === undefined ? undefined : formatDuration(totalMs)],
          [texts.listTime, enumeration && formatDuration(enumeration.ms)],
        ]}
      />
      <h3>
        {texts.pruningTables(facts.length, size)} <small>{texts.copyEach}</small>
      </h3>
      <Facts facts={facts} />
      <p className="stage-note">{texts.tablesNote}</p>
    </TimerRoomDialog>
  );
}
