import { type ReactNode, useState } from 'react';
import { Button } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { DeviceError } from './device-dialog.tsx';
import '../../ui/controls/field.css';

export interface MacFormProps {
  texts: Readonly<Record<'label' | 'placeholder' | 'clear' | 'invalid' | 'confirm' | 'cancel', string>>;
  suggestion?: string | undefined;
  /** The address in its normal form; nothing refuses the text. */
  read: (text: string) => string | undefined;
  onSubmit: (mac: string) => void;
  onCancel: () => void;
  /** Stands between the field and the buttons. */
  children?: ReactNode;
}

/** Asks for a Bluetooth address that the platform hides. */
export function MacForm({ texts, suggestion = '', read, onSubmit, onCancel, children }: MacFormProps) {
  const [{ text, isRefused }, setEntry] = useState({ text: suggestion, isRefused: false });
  const type = (text: string) => setEntry({ text, isRefused: false });
  const confirm = () => {
    const mac = read(text);
    if (mac) onSubmit(mac);
    else setEntry({ text, isRefused: true });
  };
  return (
    <>
      <label className="field device-mac">
        <input
          type="text"
          // biome-ignore lint/a11y/noAutofocus: the connection waits for this answer.
          autoFocus
          aria-label={texts.label}
          aria-invalid={isRefused}
          placeholder={texts.placeholder}
          autoCapitalize="characters"
          autoComplete="off"
          spellCheck={false}
          value={text}
          onChange={(event) => type(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return;
            event.preventDefault(); // or it would press the button that gets the focus next
            confirm();
          }}
        />
        {text && <ClearButton ariaLabel={texts.clear} preserveFocus onClick={() => type('')} />}
      </label>
      <DeviceError>{isRefused && texts.invalid}</DeviceError>
      {children}
      <div className="device-actions">
        <Button tone="primary" onClick={confirm}>
          {texts.confirm}
        </Button>
        <Button onClick={onCancel}>{texts.cancel}</Button>
      </div>
    </>
  );
}
