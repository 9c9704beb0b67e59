/** What stands under a reconstruction: why it may be inexact, and whether the solver finds it right. */
import { Info, ThumbsDown, ThumbsUp } from 'lucide-react';
import { useContext } from 'react';
import { Button, IconButton } from '../../ui/controls/buttons.tsx';
import { ReconHostContext } from '../report/recon-host.ts';

/**
 * Each entry holds both languages and is passed whole to the host's `localize`, so a new text
 * needs both.
 */
const words = {
  gyroIsOn: {
    en: 'No orientation was recorded for this solve, so a few opposite-face pairs could not be confirmed as slices. It is on now — the next solve will be exact.',
    zh: '这把没录姿态,还有几处相对面判不准是不是中层 —— 现在已经开着了,下一把就准。',
  },
  gyroIsOff: {
    en: 'No orientation was recorded for this solve, so a few opposite-face pairs could not be confirmed as slices — and rotations cannot be recovered at all.',
    zh: '这把没录姿态,还有几处相对面判不准是不是中层 —— 转体也一个都推不出来。',
  },
  enableGyro: { en: 'Record orientation', zh: '开启录姿态' },
  question: { en: 'Reconstruction correct?', zh: '复盘对不对?' },
  right: { en: 'The split is right', zh: '切分是对的' },
  wrong: { en: 'The split is wrong', zh: '切分不对' },
  why: {
    en: 'The stage boundaries are inferred from the turn stream, not reported by the cube. Say so if they are wrong — it changes no number, it just leaves a marker.',
    zh: '阶段边界是从动作流推出来的,不是魔方报的。推错了这里说一声 —— 不影响任何数字,只是留个记号。',
  },
};

/**
 * The text follows whether recording is on now, not whether it was during this solve. The button
 * needs two things: recording is off, and the host gave a way to turn it on. Without that handler
 * the notice is text alone.
 */
export function NoOrientationNotice() {
  const { localize, recordGyro, onEnableGyro } = useContext(ReconHostContext);
  return (
    <p className="recon-note">
      <Info className="icon" aria-hidden="true" />
      <small>{localize(recordGyro ? words.gyroIsOn : words.gyroIsOff)}</small>
      {!recordGyro && onEnableGyro && <Button onClick={() => onEnableGyro()}>{localize(words.enableGyro)}</Button>}
    </p>
  );
}

export interface ReconFeedbackProps {
  /**
   * Undefined means no answer yet, and then neither button is pressed; false is an answer of its
   * own, so do not test this for truth.
   */
  value: boolean | undefined;
  onChange: (value: boolean | undefined) => void;
}

export function ReconFeedback({ value, onChange }: ReconFeedbackProps) {
  const { localize } = useContext(ReconHostContext);
  const answer = (isRight: boolean) => ({
    'aria-pressed': value === isRight,
    // Pressing the answer already given takes it back: with true, the first button sends undefined
    // and the second sends false. The value is held by the parent, and nothing changes here until
    // it comes back as a prop.
    onClick: () => onChange(value === isRight ? undefined : isRight),
  });
  return (
    <p className="recon-note">
      <small>{localize(words.question)}</small>
      <IconButton label={localize(words.right)} icon={ThumbsUp} {...answer(true)} />
      <IconButton label={localize(words.wrong)} icon={ThumbsDown} {...answer(false)} />
      <span role="img" aria-label={localize(words.why)} title={localize(words.why)}>
        <Info className="icon" aria-hidden="true" />
      </span>
    </p>
  );
}
