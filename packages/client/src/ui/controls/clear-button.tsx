/*
 * Draws the cross button that empties a field, and a wrapper that fixes its standalone look for
 * giving up a competition. Neither keeps state; emptying is left to the owner's onClick.
 */
import type { Ref } from 'react';
import './clear-button.css';

export interface ClearButtonProps {
  onClick: () => void;
  ariaLabel: string;
  /**
   * Changes the class alone, not the behaviour.
   */
  variant?: 'inline' | 'standalone';
  /** Pressing it leaves the focus in the field being edited. */
  preserveFocus?: boolean;
  className?: string;
  title?: string | undefined;
  disabled?: boolean;
  ref?: Ref<HTMLButtonElement>;
}

/** The small cross that empties a field. */
export function ClearButton(props: ClearButtonProps) {
  // The title falls back to ariaLabel only when undefined, so an empty string stays empty. With
  // preserveFocus, cancelling the mouse-down default stops the focus from moving, yet the click
  // still arrives.
  const { onClick, ariaLabel, variant = 'inline', preserveFocus = false, className = '', title = ariaLabel } = props;
  return (
    <button
      ref={props.ref}
      type="button"
      className={`clear-btn ${variant === 'standalone' ? 'clear-btn--standalone' : ''} ${className}`}
      aria-label={ariaLabel}
      title={title}
      disabled={props.disabled}
      onMouseDown={(event) => preserveFocus && event.preventDefault()}
      onClick={onClick}
    >
      <svg
        viewBox="0 0 10 10"
        aria-hidden="true"
        fill="none"
        stroke="currentColor"
        strokeWidth="1.8"
        strokeLinecap="round"
      >
        <path d="M2.6 2.6 7.4 7.4M7.4 2.6 2.6 7.4" />
      </svg>
    </button>
  );
}

export interface CompetitionClearButtonProps {
  label: string;
  onClick: () => void;
  disabled?: boolean;
  ref?: Ref<HTMLButtonElement>;
}

/** Gives up the chosen competition. */
export const CompetitionClearButton = ({ label, ...inputs }: CompetitionClearButtonProps) => (
  <ClearButton ariaLabel={label} variant="standalone" {...inputs} />
);
