/**
 * What every chart is drawn in.
 *
 * A chart is laid out anew for the width that it gets, not scaled to it: its words stay 11 px on any screen.
 */
import { type PointerEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { clamp } from '../../base/value-checks.ts';
import type { Plot } from './plot.ts';
import './charts.css';

export interface ChartSize {
  /** Width and height give the chart's shape; it grows with its room, to one and a half times the height. */
  width?: number;
  height?: number;
  className?: string | undefined;
}

interface ChartFrameProps extends ChartSize {
  width: number;
  height: number;
  name: string;
  children: (width: number, height: number) => ReactNode;
}

export function ChartFrame({ name, className = '', children, ...shape }: ChartFrameProps) {
  const room = useRef<HTMLDivElement>(null);
  const [roomWidth, setRoomWidth] = useState(0);
  useLayoutEffect(() => {
    const element = room.current as HTMLDivElement;
    const measure = () => setRoomWidth(element.clientWidth);
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    measure();
    return () => observer.disconnect();
  }, []);
  const height = Math.round(shape.height * clamp(roomWidth / shape.width, 1, 1.5));
  return (
    <TouchTips className={className}>
      <div ref={room} style={{ height }}>
        {roomWidth > 0 && (
          <svg role="img" aria-label={name} width={roomWidth} height={height}>
            {children(roomWidth, height)}
          </svg>
        )}
      </div>
    </TouchTips>
  );
}

const FINGER_REACH = 22;

function nearestTip({ currentTarget, clientX, clientY }: PointerEvent): string {
  let [tip, nearest] = ['', FINGER_REACH];
  for (const title of currentTarget.querySelectorAll('title')) {
    const { left, right, top, bottom } = (title.parentNode as Element).getBoundingClientRect();
    const distance = Math.hypot(clientX - clamp(clientX, left, right), clientY - clamp(clientY, top, bottom));
    if (distance <= nearest) [tip, nearest] = [title.textContent, distance];
  }
  return tip;
}

/** A finger cannot hover: the tooltip of the mark nearest to a tap is written under the chart, until it is redrawn. */
export function TouchTips({ className, children }: { className: string; children: ReactNode }) {
  const [tapped, setTapped] = useState<{ tip: string; drawing: ReactNode }>();
  const show = (event: PointerEvent) => {
    if (event.pointerType !== 'mouse') setTapped({ tip: nearestTip(event), drawing: children });
  };
  return (
    <figure className={`chart ${className}`} onPointerUp={show}>
      {children}
      <figcaption>{tapped && tapped.drawing === children ? tapped.tip : ''}</figcaption>
    </figure>
  );
}

/** One sentence in the middle of a chart that has too little to show. */
export const EmptyChart = ({ text, ...frame }: Omit<ChartFrameProps, 'children'> & { text: string }) => (
  <ChartFrame {...frame}>
    {(width, height) => (
      <text className="chart-empty" x={width / 2} y={height / 2} textAnchor="middle">
        {text}
      </text>
    )}
  </ChartFrame>
);

interface AxesProps {
  plot: Plot;
  /** Each list is spread evenly along its side: from the top, or from the left. */
  left?: readonly string[];
  right?: readonly string[];
  below?: readonly string[];
}

const ANCHORS = ['start', 'middle', 'end'] as const;

export function Axes({ plot, left = [], right = [], below = [] }: AxesProps) {
  const across = (y: number) => `M${plot.left} ${Math.round(y) + 0.5}H${plot.right}`;
  const beside = (labels: readonly string[], x: number, anchor: 'start' | 'end') =>
    labels.map((label, place) => {
      const y = plot.top + (place / (labels.length - 1)) * (plot.bottom - plot.top) + 4;
      return (
        <text key={y} x={x} y={y} textAnchor={anchor}>
          {label}
        </text>
      );
    });
  return (
    <g className="chart-axes">
      <path className="chart-grid" d={across(plot.top) + across((plot.top + plot.bottom) / 2)} />
      <path className="chart-axis" d={across(plot.bottom)} />
      {beside(left, plot.left - 7, 'end')}
      {beside(right, plot.right + 7, 'start')}
      {ANCHORS.slice(0, below.length).map((anchor, place) => (
        <text
          key={anchor}
          x={plot.left + (place / 2) * (plot.right - plot.left)}
          y={plot.bottom + 17}
          textAnchor={anchor}
        >
          {below[place]}
        </text>
      ))}
    </g>
  );
}

interface BarProps {
  plot: Plot;
  middle: number;
  width: number;
  /** 0 leaves a stub on the axis. */
  height: number;
  tip: string;
}

export const Bar = ({ plot, middle, width, height, tip }: BarProps) => (
  <rect
    className={height > 0 ? 'chart-bar' : 'chart-bar chart-bar--empty'}
    x={middle - width / 2}
    y={plot.bottom - (height || 1)}
    width={width}
    height={height || 1}
    rx={1.5}
  >
    <title>{tip}</title>
  </rect>
);
