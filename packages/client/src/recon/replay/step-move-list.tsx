/*
 * Draws the reconstruction line by line and turns presses on its text into places in the replay.
 * The position comes in as currentIdx and marks lines through lineState; a press goes the other
 * way, from a character offset through seekTargetAt to onSeek. The drawn text and the offset
 * arithmetic rest on the same printed tokens, so they must change together. Texts and the
 * clipboard come from ReconHostContext.
 */
import { Check, Copy } from 'lucide-react';
import { type MouseEvent, type ReactNode, useContext } from 'react';
import type { ColorLetter } from '../../base/cube-colors.ts';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { CubeColorChip } from '../../ui/controls/cube-color-chip.tsx';
import type { ReconLine, ReconText, ReferenceComparison, SlotReference } from '../analysis/analysis-results.ts';
import { printedTokens } from '../analysis/printed-tokens.ts';
import { OptimalChip } from '../report/comparison-marks.tsx';
import { CopyFailure } from '../report/copy-failure.tsx';
import { ReconHostContext } from '../report/recon-host.ts';
import { useCopied } from '../report/use-copied.ts';
import { CFOP_STEPS } from '../steps/step-timing.ts';
import { formatReconCopy, groupLines, isLineOptimal, lineState, seekTargetAt } from './move-list-lines.ts';
import { colorPrefixOf, orderSlotColors, parseCrossColor } from './slot-colors.ts';
import './step-move-list.css';

const words = {
  copy: { en: 'Copy in /recon format', zh: '复制成 /recon 的格式' },
  scramble: { en: 'SCRAMBLE', zh: '打乱' },
  inspection: { en: 'inspection', zh: '观察' },
  cross: { en: 'cross', zh: '十字' },
  playFrom: { en: 'Play from the clicked move', zh: '从点击的动作开始播放' },
};

export interface StepMoveListProps {
  recon: ReconText | undefined;
  reference: ReferenceComparison | undefined;
  slotReference: readonly SlotReference[] | undefined;
  /** The number of moves that the replay has made. */
  currentIdx?: number | undefined;
  /**
   * Takes a number of moves and, for some presses, a time in the solve. Without it the moves are
   * plain text instead of buttons.
   */
  onSeek?: ((position: number, ms?: number) => void) | undefined;
  notice?: ReactNode;
  feedback?: ReactNode;
}

/** The reconstruction as text, a line a step, following the replay. */
export function StepMoveList({ recon, reference, slotReference, currentIdx, onSeek, ...notes }: StepMoveListProps) {
  const { localize, writeClipboardText } = useContext(ReconHostContext);
  const [isCopied, attemptCopy, hasFailed] = useCopied('[step-move-list] copy failed:');
  // This exit has to stay below the hooks, which React needs in the same order at each drawing.
  if (!recon?.lines.length) return null;
  // The cross is looked up once over all labels, because a slot's label does not tell round which
  // cross its two colours are to be ordered.
  const cross = parseCrossColor(recon.lines.map(({ label = '' }) => label));

  // A group takes its key and tone from its first line. The chip for an optimal line is held back
  // in a group of several lines unless they are F2L lines, which are judged one by one. The number
  // after F is the place within the group, so the second line shows F2 if its key begins with
  // "slot-".
  return (
    <div className="step-move-list">
      <IconButton
        label={localize(words.copy)}
        icon={isCopied ? Check : Copy}
        onClick={() => attemptCopy(() => writeClipboardText(formatReconCopy(recon)))}
      />
      {hasFailed && <CopyFailure localize={localize} />}
      {recon.scramble.trim() && (
        <div>
          <small>{localize(words.scramble)}</small>
          <p className="recon-moves">{recon.scramble}</p>
        </div>
      )}
      {recon.inspection.trim() && (
        <p>
          <span className="recon-moves">{recon.inspection}</span> <small>{`// ${localize(words.inspection)}`}</small>
        </p>
      )}
      {groupLines(recon.lines).map((group) => (
        <div key={group[0]!.fromIdx} className="step-move-group" data-tone={CFOP_STEPS.indexOf(group[0]!.kind)}>
          {group.map((line, place) => (
            <p key={line.fromIdx} className="step-move-line" data-state={lineState(line, currentIdx)}>
              <LineMoves line={line} onSeek={onSeek} />
              {line.label && <LineLabel label={line.label} cross={cross} />}
              <span className="step-move-marks">
                {(line.kind === 'f2l' || group.length === 1) && isLineOptimal(line, reference, slotReference) && (
                  <OptimalChip />
                )}
                {line.key.startsWith('slot-') && <small>{`F${place + 1}`}</small>}
              </span>
            </p>
          ))}
        </div>
      ))}
      {notes.notice}
      {notes.feedback}
    </div>
  );
}

/** Between which characters of the button's one text it was pressed; nothing for a key, or beside the text. */
function pressedOffset({ currentTarget, detail, clientX, clientY }: MouseEvent): number | undefined {
  // A click made by the keyboard has a detail of 0 and no meaningful pointer place.
  if (detail === 0) return undefined;
  // Browsers differ in which of the two caret lookups they offer, hence the optional calls. The
  // selection, which a press usually sets, is the last resort.
  const caret = document.caretPositionFromPoint?.(clientX, clientY);
  const range = caret ? undefined : document.caretRangeFromPoint?.(clientX, clientY);
  const selection = getSelection();
  const node = caret?.offsetNode ?? range?.startContainer ?? selection?.anchorNode;
  // An offset only means something within the button's own text node; from another node it would
  // point at the wrong move. This relies on the button having the joined tokens as its first
  // child.
  return node === currentTarget.firstChild
    ? (caret?.offset ?? range?.startOffset ?? selection?.anchorOffset)
    : undefined;
}

function LineMoves({ line, onSeek }: { line: ReconLine } & Pick<StepMoveListProps, 'onSeek'>) {
  const { localize } = useContext(ReconHostContext);
  // The single spaces of the join are part of the offsets that seekTargetAt receives.
  const tokens = printedTokens(line);
  if (!onSeek) return <span className="recon-moves">{tokens.join(' ')}</span>;
  const seek = (press: MouseEvent) => {
    const offset = pressedOffset(press);
    // Compared with undefined because offset 0 is a real press, before the first character.
    // Without an offset the replay starts at the line's first move.
    if (offset === undefined) onSeek(line.fromIdx);
    else onSeek(...seekTargetAt(line, tokens, offset));
  };
  return (
    <button type="button" className="recon-moves" title={localize(words.playFrom)} onClick={seek}>
      {tokens.join(' ')}
    </button>
  );
}

/**
 * Splits a label into a colour chip and the rest. "BR/F2" gives the colours BR and, once the slash
 * is cut, the step "F2"; "W cross" leaves "cross", which is then translated. A label without a
 * colour prefix is printed as it is.
 */
function LineLabel({ label, cross }: { label: string; cross: ColorLetter | undefined }) {
  const { localize } = useContext(ReconHostContext);
  const colors = colorPrefixOf(label);
  if (!colors) return <small>{`// ${label}`}</small>;
  const step = label.slice(colors.length).replace(/^\/?\s*/, '');
  return (
    <small>
      {'// '}
      <CubeColorChip colors={orderSlotColors(colors, cross)} localize={localize} />{' '}
      {step.replace(/^cross\b/, localize(words.cross))}
    </small>
  );
}
