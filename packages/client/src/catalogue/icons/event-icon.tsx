import { useEffect, useState } from 'react';
import { late } from '../../base/late.ts';
import { EVENT_ICONS } from './event-pictures.ts';
import './event-icon.css';

export interface IconSpanProps {
  icon: string;
  /** The drawing, where there is one. */
  svg?: string | undefined;
  ariaLabel: string;
  className?: string | undefined;
  title?: string | undefined;
}

export function IconSpan({ icon, svg, ariaLabel, className = '', title }: IconSpanProps) {
  const attributes = { className: `vortal-icon ${icon} ${className}`.trim(), title };
  if (!svg) return <span role="img" aria-label={ariaLabel} {...attributes} />;
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are constants of this app.
  return <span role="img" aria-label={ariaLabel} {...attributes} dangerouslySetInnerHTML={{ __html: svg }} />;
}

export interface EventIconProps {
  /** Such as "event-333" or "unofficial-fto". */
  icon: string;
  className?: string | undefined;
  title?: string | undefined;
  ariaLabel?: string | undefined;
}

export const sidePictures = late(async () => (await import('./side-pictures.ts')).SIDE_ICONS);

/** The picture of an event. */
export function EventIcon({ icon, ariaLabel = icon, ...rest }: EventIconProps) {
  const [, setArrived] = useState(false);
  const svg = EVENT_ICONS.get(icon) ?? sidePictures.loaded?.get(icon);
  // biome-ignore lint/correctness/useExhaustiveDependencies: without its picture an event has its name; the next icon asks again.
  useEffect(() => {
    if (svg) return;
    sidePictures().then(
      () => setArrived(true),
      () => {},
    );
  }, [icon, svg]);
  return <IconSpan icon={icon} svg={svg} ariaLabel={ariaLabel} {...rest} />;
}
