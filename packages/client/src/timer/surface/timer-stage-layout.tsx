import type { CSSProperties, ReactNode } from 'react';

export interface TimerStageLayoutProps {
  /** What decides where the scrambles come from. */
  source?: ReactNode;
  children?: ReactNode;
  statistics?: ReactNode;
  devices?: ReactNode;
  fullscreen?: boolean;
  className?: string;
  style?: CSSProperties;
}

/** The frame of a timing surface; in full screen nothing of it is left. */
export function TimerStageLayout(props: TimerStageLayoutProps) {
  const { source, statistics, devices, fullscreen = false } = props;
  return (
    <section className={props.className} style={props.style} data-stage-fullscreen={fullscreen}>
      {source && (
        <div className="timer-stage-source surface-chrome" hidden={fullscreen}>
          {source}
        </div>
      )}
      {props.children}
      {(statistics || devices) && (
        <footer className="timer-stage-footer surface-chrome" data-no-timer="" hidden={fullscreen}>
          {statistics}
          {devices}
        </footer>
      )}
    </section>
  );
}
