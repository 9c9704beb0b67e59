/*
 * Keeps what the field shows apart from what the owner has heard. During composition text gathers
 * in the draft; report clears that and passes the text on.
 */
import { type ChangeEvent, type CompositionEvent, type KeyboardEvent, useState } from 'react';

/** For an input whose owner hears only finished text: what an input method is still composing stays in the field. */
export function useComposedText(value: string, onChange: (text: string) => void) {
  const [draft, setDraft] = useState<string>();
  const [field, setField] = useState({ given: value, text: value });
  // Only a changed value replaces the text: if the owner trims "a " back to "a", the space stays
  // visible.
  if (field.given !== value) setField({ given: value, text: value });

  function report(text: string): void {
    setDraft(undefined);
    setField({ given: value, text });
    onChange(text);
  }

  return {
    report,
    isComposing: (event: KeyboardEvent) => draft !== undefined || event.nativeEvent.isComposing,
    attributes: {
      value: draft ?? field.text,
      onChange: ({ target }: ChangeEvent<HTMLInputElement>) => (draft === undefined ? report : setDraft)(target.value),
      onCompositionStart: (event: CompositionEvent<HTMLInputElement>) => setDraft(event.currentTarget.value),
      // Without a draft, report has already run, so a late end must not restore cleared text.
      onCompositionEnd: (event: CompositionEvent<HTMLInputElement>) =>
        draft !== undefined && report(event.currentTarget.value),
    },
  };
}
