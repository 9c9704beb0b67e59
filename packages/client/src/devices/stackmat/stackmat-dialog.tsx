/*
 * Draws the connection to a Stackmat timer from `stackmat.status` and turns clicks into calls of
 * `start` and `stop`. The status is reduced to one health value, which picks the message and, in
 * `Signal`, the advice. Each start made here is passed to `follow`; the same hook supplies the
 * `busy` that disables the start button and the choice of input, and the `failure` shown as a
 * microphone error. Level, reading and choice of input are drawn only while listening.
 */
import { ChevronDown } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { Localize } from '../../base/localized-text.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { DeviceDialog, DeviceError, useConnectAttempt } from '../center/device-dialog.tsx';
import { DeviceFact, DeviceKindIcon } from '../device-pieces.tsx';
import type { AudioInput } from './microphone.ts';
import { type StackmatSnapshot, stackmatHealth } from './stackmat-snapshot.ts';
import {
  micErrorText,
  stackmatGuidance,
  stackmatHealthLabel,
  stackmatPhaseLabel,
  stackmatWords as words,
} from './stackmat-words.ts';
import '../../ui/controls/field.css';
import './stackmat-dialog.css';

export interface StackmatDialogProps {
  stackmat: {
    status: StackmatSnapshot;
    /** Without an input: the one chosen last. */
    start: (deviceId?: string) => Promise<unknown>;
    stop: () => void;
    /** The same function at every drawing. */
    listInputDevices: () => Promise<readonly AudioInput[]>;
  };
  connectAttempt: Promise<unknown> | undefined;
  localize: Localize;
  /** Its owner gives up a start that has not ended. */
  onClose: () => void;
}

/** Starts and stops listening to a Stackmat timer, and shows what the line carries. */
export function StackmatDialog({ stackmat, connectAttempt, localize, onClose }: StackmatDialogProps) {
  const { status, start, stop } = stackmat;
  const { busy, failure, follow } = useConnectAttempt(connectAttempt);
  const health = stackmatHealth(status);
  return (
    <DeviceDialog
      title={localize(words.title)}
      icon={<DeviceKindIcon kind="stackmat" />}
      localize={localize}
      onClose={onClose}
    >
      <p>{localize(words.howTo)}</p>
      <p className="device-tip">{localize(words.worksWith)}</p>
      <p className="stackmat-health" data-health={health} role="status">
        {localize(stackmatHealthLabel[health])}
      </p>
      {status.listening && (
        <>
          <Signal status={status} localize={localize} />
          <InputChoice
            value={status.deviceId}
            list={stackmat.listInputDevices}
            disabled={busy}
            localize={localize}
            onChange={(deviceId) => {
              // The old input goes first, because a `StackmatSource` that still holds a stream
              // returns from `connect` without opening another.
              stop();
              // The system default arrives as an empty string and is passed on as such; only an
              // absent id means the input chosen last.
              follow(start(deviceId));
            }}
          />
        </>
      )}
      <DeviceError>{failure && localize(micErrorText(failure))}</DeviceError>
      <div className="device-actions">
        {status.listening ? (
          <Button onClick={stop}>{localize(words.stop)}</Button>
        ) : (
          <Button tone="primary" disabled={busy} onClick={() => follow(start())}>
            {localize(busy ? words.starting : words.start)}
          </Button>
        )}
      </div>
    </DeviceDialog>
  );
}

/**
 * The level bar is a rounded percentage capped at 100, so 0.256 gives 26%. Without a signal the
 * reading is a dash, since `ms` may still hold an old time. While the unit is 0 the resolution
 * stays in the markup but is hidden from screen readers.
 */
function Signal({ status, localize }: { status: StackmatSnapshot; localize: Localize }) {
  const health = stackmatHealth(status);
  // A health without advice still draws the paragraph, only empty.
  const guidance = stackmatGuidance[health];
  return (
    <>
      <div className="stackmat-level" data-health={health}>
        {localize(words.level)}
        <div>
          <div style={{ width: `${Math.min(100, Math.round(status.signalLevel * 100))}%` }} />
        </div>
      </div>
      <div className="device-facts">
        <DeviceFact label={localize(words.timerState)} value={localize(stackmatPhaseLabel[status.phase])} />
        <DeviceFact label={localize(words.reading)} value={status.signalPresent ? formatSolveTime(status.ms) : '—'} />
        <span aria-hidden={status.unit === 0}>
          <DeviceFact
            label={localize(words.resolution)}
            value={localize(status.unit === 1 ? words.milliseconds : words.centiseconds)}
          />
        </span>
      </div>
      <p className="device-tip stackmat-guidance">{guidance && localize(guidance)}</p>
    </>
  );
}

interface InputChoiceProps {
  value: string;
  /**
   * Must stay the same function between drawings: the effect in `InputChoice` depends on it, and a
   * new one would fetch the inputs again.
   */
  list: () => Promise<readonly AudioInput[]>;
  disabled: boolean;
  localize: Localize;
  onChange: (deviceId: string) => void;
}

/** Drawn anew each time listening begins, which is when the inputs have their names. */
function InputChoice({ value, list, disabled, localize, onChange }: InputChoiceProps) {
  // Empty until the promise resolves, so at first the system default is the one option.
  const [inputs, setInputs] = useState<readonly AudioInput[]>([]);
  // `void` drops the promise, since React takes what an effect returns for its cleanup function.
  useEffect(() => void list().then(setInputs), [list]);
  return (
    <label className="stackmat-input">
      {localize(words.input)}
      <span className="select">
        <select value={value} disabled={disabled} onChange={(event) => onChange(event.target.value)}>
          <option value="">{localize(words.systemDefault)}</option>
          {inputs
            .filter(({ deviceId }) => deviceId !== '' && deviceId !== 'default')
            .map(({ deviceId, label }) => (
              <option key={deviceId} value={deviceId}>
                {label}
              </option>
            ))}
        </select>
        <ChevronDown className="chevron" aria-hidden="true" />
      </span>
    </label>
  );
}
