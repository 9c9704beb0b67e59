import type { ComponentProps, ReactNode } from 'react';
import { useIsWideScreen } from '../../ui/use-media.ts';
import './timer-workspace.css';

export interface TimerWorkspaceProps extends ComponentProps<'div'> {
  active?: boolean;
  /** A panel of the caller's own stands beside the timer, so the recap has no room. */
  panelOpen?: boolean;
  recap?: ReactNode;
}

/** The timer, and beside it on a wide screen the recap of the last solve. */
export function TimerWorkspace(props: TimerWorkspaceProps) {
  const { active = true, panelOpen = false, recap, children, className = '', ...attributes } = props;
  const isWide = useIsWideScreen();
  const hasRecap = recap !== undefined && recap !== null && recap !== false;
  const isRecapOpen = active && isWide && !panelOpen && hasRecap;
  return (
    <div
      {...attributes}
      className={active ? `${className} timer-workspace` : className}
      data-panel-open={active && (panelOpen || isRecapOpen) ? '' : undefined}
      data-recap-open={isRecapOpen ? '' : undefined}
    >
      {children}
      {isRecapOpen && (
        <aside className="timer-workspace-panel shell-panel--rail shell-recap-rail" data-no-timer="">
          {recap}
        </aside>
      )}
    </div>
  );
}
