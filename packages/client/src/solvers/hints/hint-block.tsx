import { ChevronRight, Star } from 'lucide-react';
import { type ReactNode, useId, useState } from 'react';
import './hint-block.css';

export interface HintBlockProps {
  title: string;
  isTiming?: boolean;
  /** Exists, and so computes, only while the block is open. */
  children: ReactNode;
}

/** A line under the timer that unfolds. */
export function HintBlock({ title, isTiming = false, children }: HintBlockProps) {
  const [isOpen, setOpen] = useState(false);
  const body = useId();
  return (
    <div className="hint-block" data-no-timer="" data-timing={isTiming || undefined}>
      <button
        type="button"
        className="hint-trigger"
        aria-expanded={isOpen}
        aria-controls={body}
        disabled={isTiming}
        onClick={() => setOpen(!isOpen)}
      >
        {title}
        <ChevronRight className="icon chevron" aria-hidden="true" />
      </button>
      {isOpen && (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it.
        <div id={body} className="hint-body" tabIndex={0}>
          {children}
        </div>
      )}
    </div>
  );
}

/** Stands in place of hints that are on their way, or that failed. */
export const HintNotice = (props: { status: 'loading' | 'error'; computing: string; failed: string }) =>
  props.status === 'loading' ? (
    <p role="status" aria-busy="true">
      {props.computing}
    </p>
  ) : (
    <p role="alert">{props.failed}</p>
  );

/** A row's name, after the gutter in which the best have a star. */
export const HintLabel = ({ isBest = false, children }: { isBest?: boolean; children: string }) => (
  <span className="hint-label" data-best={isBest || undefined}>
    {isBest && <Star className="icon" aria-hidden="true" />}
    {children}
  </span>
);
