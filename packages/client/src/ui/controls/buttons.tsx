import type { LucideIcon } from 'lucide-react';
import { type ComponentProps, useMemo } from 'react';
import './buttons.css';

export interface IconButtonProps extends Omit<ComponentProps<'button'>, 'children' | 'aria-label'> {
  /** Read out, and shown under a resting mouse. */
  label: string;
  icon: LucideIcon;
}

/** A button that shows an icon alone; for bars. */
export function IconButton({ label, icon: Icon, className = 'icon-button', ...attributes }: IconButtonProps) {
  const icon = useMemo(() => <Icon className="icon" aria-hidden="true" />, [Icon]);
  return (
    <button type="button" className={className} aria-label={label} title={label} {...attributes}>
      {icon}
    </button>
  );
}

export interface ButtonProps extends ComponentProps<'button'> {
  /** One primary button a screen at most; "quiet" stands in a line of text. */
  tone?: 'plain' | 'primary' | 'danger' | 'quiet';
}

/** A button with words. */
export function Button({ tone = 'plain', className = '', ...attributes }: ButtonProps) {
  return <button type="button" className={`btn btn--${tone} ${className}`} {...attributes} />;
}
