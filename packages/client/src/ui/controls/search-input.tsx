/*
 * Wraps an input and its cross around useComposedText, which decides when typed text reaches
 * onChange. The cross uses the same report, so it also drops an unfinished composition.
 */
import type { ComponentProps } from 'react';
import { ClearButton } from './clear-button.tsx';
import { useComposedText } from './use-composed-text.ts';
import './field.css';

export interface SearchInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'aria-label'> {
  value: string;
  onChange: (text: string) => void;
  clearLabel: string;
  ariaLabel?: string | undefined;
  inputClassName?: string;
  clearable?: boolean;
}

/** One line to type a search in, with a cross that empties it. */
export function SearchInput(props: SearchInputProps) {
  const { value, onChange, clearLabel, ariaLabel, className = '', inputClassName, clearable = true, ...rest } = props;
  // Taken out so that keys pressed while composing, such as Enter to accept a word, never reach
  // the owner's handler. The hook's attributes are spread later and win over the owner's
  // composition handlers.
  const { onKeyDown, ...attributes } = rest;
  const text = useComposedText(value, onChange);
  return (
    <div className={`field ${className}`}>
      <input
        {...attributes}
        {...text.attributes}
        className={inputClassName}
        aria-label={ariaLabel ?? props.placeholder}
        onKeyDown={(event) => text.isComposing(event) || onKeyDown?.(event)}
      />
      {clearable && text.attributes.value !== '' && (
        <ClearButton ariaLabel={clearLabel} preserveFocus onClick={() => text.report('')} />
      )}
    </div>
  );
}
