import { type ComponentProps, useEffect, useEffectEvent, useRef, useState } from 'react';

export interface SolveCommentFieldProps extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  value: string;
  onBlurSave: (text: string) => void;
}

/** A comment is saved when its field is left: also when the field is taken away, or the app is put aside. */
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
