/*
 * Builds the table body, one line per figure, from the step rows. The inner function line makes a
 * whole table row out of a heading, a cell function and a total; phaseLine, referenceCell and
 * averageCell prepare what goes into it. The turns and the times are totalled here, whereas the
 * reference total is handed in. Lines for rotations, reference and average appear only when there
 * is something to put in them.
 */
import { type ReactNode, useContext } from 'react';
import type { LocalizedText } from '../../base/localized-text.ts';
import { Difference, OptimalChip } from './comparison-marks.tsx';
import { ReconHostContext } from './recon-host.ts';
import { ABSENT, secondsText } from './report-formats.ts';
import { gradeForDelta, percentOverAverage, type StepRow, totalOf } from './step-rows.ts';

const words = {
  recognitionMs: { en: 'Recognition', zh: '识别' },
  executionMs: { en: 'Execution', zh: '执行' },
  stepTime: { en: 'Step time', zh: '本步' },
  skip: { en: 'skip', zh: '跳过' },
  totalTime: { en: 'Total time', zh: '累计' },
  turns: { en: 'Turns', zh: '步数' },
  rotations: { en: 'Rotations', zh: '转体' },
  reference: { en: 'Reference', zh: '参考' },
  average: { en: 'vs ao12', zh: '对比 ao12' },
  comparedAgainst: (turns: number) => ({
    en: `Compared against ${turns} execution turns (the leading AUF is excluded — the reference alg has none)`,
    zh: `比的是执行步数 ${turns}(不含起手 AUF)—— 参考公式本身没有 AUF`,
  }),
};

export interface StepFiguresProps {
  rows: readonly StepRow[];
  /** How many fell into each step. */
  rotations: readonly number[];
  /**
   * Printed as given; the reference cells are not added up.
   */
  referenceTotal: number | undefined;
}

/** The body of the step analysis: a line for each figure that some step has. */
export function StepFigures({ rows, rotations, referenceTotal }: StepFiguresProps) {
  const { localize } = useContext(ReconHostContext);
  // Only null and undefined turn into the absent mark, so a count of 0 is printed. The step time
  // line is recognised by the identity of its heading object, so a copy of that object would lose
  // the emphasis.
  const line = (heading: LocalizedText, cell: (row: StepRow, place: number) => ReactNode, total?: ReactNode) => (
    <tr className={heading === words.stepTime ? 'is-emphasised' : undefined}>
      <th scope="row">{localize(heading)}</th>
      {rows.map((row, place) => (
        <td key={row.key}>{cell(row, place) ?? ABSENT}</td>
      ))}
      <td>{total ?? ABSENT}</td>
    </tr>
  );

  const [looking, turning] = [totalOf(rows, 'recognitionMs'), totalOf(rows, 'executionMs')];
  const bothMs = (looking ?? 0) + (turning ?? 0);
  // The percentage is the phase's part of recognition and execution together: 3000 and 9000 ms
  // give 25% and 75%. If just one phase has data, the other's total reads as zero; if neither has,
  // the total is absent.
  const phaseLine = (figure: 'recognitionMs' | 'executionMs', totalMs = 0) =>
    line(
      words[figure],
      (row) => secondsText(row[figure]),
      (looking ?? turning) === undefined ? undefined : (
        <>
          {secondsText(totalMs)}
          {bothMs > 0 && <small>{`${Math.round((totalMs / bothMs) * 100)}%`}</small>}
        </>
      ),
    );

  // A delta of 0 earns the chip unless the step was skipped, and any other delta is printed as a
  // difference, so the two never appear together. The tooltip is for counts that differ: with 8
  // turns in the table but 7 compared, it names the 7.
  function referenceCell({ refTurns, refUserTurns, refDelta, turns, skipped }: StepRow): ReactNode {
    if (refTurns === undefined) return undefined;
    const countsOtherwise = refUserTurns !== undefined && turns !== undefined && refUserTurns !== turns;
    return (
      <span title={countsOtherwise ? localize(words.comparedAgainst(refUserTurns)) : undefined}>
        {refTurns}
        <small>
          {!skipped && gradeForDelta(refDelta) && <OptimalChip />}
          {refDelta ? <Difference value={refDelta} /> : null}
        </small>
      </span>
    );
  }

  function averageCell(row: StepRow): ReactNode {
    const percent = percentOverAverage(row);
    return percent === undefined ? undefined : <Difference value={percent} unit="%" />;
  }

  const rotationTotal = rotations.reduce((sum, count) => sum + count, 0);
  // Cumulative times are already running sums, so their total is the last one known and not an
  // addition. The average line has no total.
  return (
    <tbody>
      {phaseLine('recognitionMs', looking)}
      {phaseLine('executionMs', turning)}
      {line(
        words.stepTime,
        ({ skipped, stepMs }) => (skipped ? localize(words.skip) : secondsText(stepMs)),
        secondsText(totalOf(rows, 'stepMs')),
      )}
      {line(
        words.totalTime,
        ({ cumulativeMs }) => secondsText(cumulativeMs),
        secondsText(rows.findLast(({ cumulativeMs }) => cumulativeMs !== undefined)?.cumulativeMs),
      )}
      {line(words.turns, ({ turns }) => turns, totalOf(rows, 'turns'))}
      {rotationTotal > 0 && line(words.rotations, (_, place) => rotations[place], rotationTotal)}
      {rows.some(({ refTurns }) => refTurns !== undefined) && line(words.reference, referenceCell, referenceTotal)}
      {rows.some(({ avgMs, stepMs }) => avgMs !== undefined && stepMs !== undefined) &&
        line(words.average, averageCell)}
    </tbody>
  );
}
