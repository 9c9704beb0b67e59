import { type ComponentProps, useEffect, useEffectEvent, useRef, useState } from 'react';

export interface SolveCommentFieldProps extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  value: string;
  onBlurSave: (text: string) => void;
}

/** A write that begins as the page goes away seldom ends, so a pause of this length saves too. */
const TYPING_PAUSE_MS = 600;

/** A comment is saved when the typing pauses and when its field is left, taken away, or put aside with the app. */
export function SolveCommentField({ value, onBlurSave, rows = 3, ...attributes }: SolveCommentFieldProps) {
  const [text, setText] = useState(value);
  const saved = useRef(value);
  const isEditing = useRef(false);

  useEffect(() => {
    if (isEditing.current) return;
    saved.current = value;
    setText(value);
  }, [value]);

  const save = () => {
    if (text === saved.current) return;
    saved.current = text;
    onBlurSave(text);
  };
  const saveUnasked = useEffectEvent(() => isEditing.current && save());
  useEffect(() => {
    const leaving = () => saveUnasked();
    document.addEventListener('visibilitychange', leaving);
    window.addEventListener('pagehide', leaving);
    return () => {
      document.removeEventListener('visibilitychange', leaving);
      window.removeEventListener('pagehide', leaving);
      leaving();
    };
  }, []);
  useEffect(() => {
    if (text === saved.current) return;
    const pause = setTimeout(() => saveUnasked(), TYPING_PAUSE_MS);
    return () => clearTimeout(pause);
  }, [text]);

  return (
    <textarea
      {...attributes}
      rows={rows}
      value={text}
      onChange={(event) => setText(event.target.value)}
      onFocus={() => {
        isEditing.current = true;
      }}
      onBlur={() => {
        isEditing.current = false;
        save();
      }}
      onKeyDown={(event) => event.key === 'Escape' && event.stopPropagation()}
    />
  );
}
