/*
 * Lays out one event of a session as a static article for paper. PrintableSession takes a
 * snapshot, gets the figures from summarizeSession, flattens them into label and value pairs, and
 * hands the solves to ResultTable. Neither component holds state or reads the clock: the current
 * result and the time of printing arrive with the snapshot.
 */
import type { Language } from '../../base/localized-text.ts';
import { type TimerEventId, timerEventName } from '../../catalogue/timer-events.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { summarizeSession } from '../../stats/session-summary.ts';
import { formatPrintDate, PRINT_TEXTS, printResultText } from './print-texts.ts';
import './printable-session.css';

/** What is printed, as it was when that was asked for. */
export interface PrintSnapshot {
  currentResult: string;
  /**
   * May be empty; the page then shows a dash.
   */
  currentScramble: string;
  currentScrambleSource?: string | undefined;
  event: TimerEventId;
  language: Language;
  sessionName?: string | undefined;
  solves: SolveList;
  generatedAt: number;
}

/**
 * Both the heading keys in PRINT_TEXTS and their order on paper. ResultTable writes its cells by
 * hand in this same order, so a column added or moved here must be added or moved there too.
 */
const columns = ['number', 'result', 'date', 'scramble', 'comment'] as const;
/**
 * Each pair holds two keys of the summary, the current average and its best. The first also serves
 * as the untranslated part of both labels.
 */
const averages = [
  ['bo3', 'bestBo3'],
  ['mo3', 'bestMo3'],
  ['ao5', 'bestAo5'],
  ['ao12', 'bestAo12'],
  ['ao50', 'bestAo50'],
  ['ao100', 'bestAo100'],
  ['ao1000', 'bestAo1000'],
] as const;

/** One event of a session on paper: the current result, the summary, and every solve from the last to the first. */
export function PrintableSession(snapshot: PrintSnapshot) {
  const { event, language, sessionName, solves, currentScrambleSource } = snapshot;
  const say = (word: keyof typeof PRINT_TEXTS) => PRINT_TEXTS[word][language];
  const summary = summarizeSession(solves, event);
  // Rows in printing order. The label doubles as the React key below, so no two rows may share
  // one; that is why each average carries its word for current or best. With 10 of 12 solved, the
  // second row reads 10/12.
  const figures = [
    [say('solves'), `${summary.count}`],
    [say('solved'), `${summary.solved}/${summary.count}`],
    ...(['best', 'worst', 'mean'] as const).map((figure) => [say(figure), summary[figure]]),
    ...averages.flatMap(([current, best]) => [
      [`${say('current')} ${current}`, summary[current]],
      [`${say('best')} ${current}`, summary[best]],
    ]),
  ];
  return (
    <article className="timer-print-document" lang={language === 'zh' ? 'zh-Hans' : 'en'}>
      <header>
        <p className="timer-print-brand">Tavrinel</p>
        <h1>{`${say('timer')}: ${timerEventName(event, language)}`}</h1>
        <p className="timer-print-meta">
          <span>{`${say('solves')}: ${summary.count}`}</span>
          {sessionName && <span>{`${say('session')}: ${sessionName}`}</span>}
          <span>{`${say('generated')}: ${formatPrintDate(snapshot.generatedAt, language)}`}</span>
        </p>
      </header>
      <section className="timer-print-current" aria-label={say('current')}>
        <span>{say('result')}</span>
        <strong>{snapshot.currentResult}</strong>
        <span>{say('scramble')}</span>
        <strong>{snapshot.currentScramble || '-'}</strong>
        {currentScrambleSource && <small>{`${say('source')}: ${currentScrambleSource}`}</small>}
      </section>
      <section className="timer-print-summary">
        <h2>{say('summary')}</h2>
        <dl>
          {figures.map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </section>
      <section className="timer-print-results">
        <h2>{say('results')}</h2>
        {solves.length === 0 ? <p>{say('empty')}</p> : <ResultTable solves={solves} language={language} />}
      </section>
    </article>
  );
}

/** One table: the browser breaks it between rows and repeats its headings on every page. */
function ResultTable({ solves, language }: Pick<PrintSnapshot, 'solves' | 'language'>) {
  // The list is copied before it is reversed, because reverse works in place and would turn the
  // snapshot's own solves around. Numbers count down to match: of three solves, places 0, 1 and 2
  // print as 3, 2 and 1, so a solve keeps its number from the session's order.
  return (
    <table className="timer-print-table">
      <thead>
        <tr>
          {columns.map((column) => (
            <th key={column}>{PRINT_TEXTS[column][language]}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {[...solves].reverse().map((solve, place) => (
          <tr key={solve.id}>
            <td>{solves.length - place}</td>
            <td>{printResultText(solve)}</td>
            <td>{formatPrintDate(solve.ts, language)}</td>
            <td>{solve.scramble || '-'}</td>
            <td>{solve.comment || '-'}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
