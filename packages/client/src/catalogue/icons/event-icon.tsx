import { EVENT_ICONS } from './event-pictures.ts';
import { PUZZLE_ICONS } from './puzzle-pictures.ts';
import { UNOFFICIAL_ICONS } from './unofficial-pictures.ts';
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

/** The picture of an event. */
export const EventIcon = ({ icon, ariaLabel = icon, ...rest }: EventIconProps) => (
  <IconSpan
    icon={icon}
    svg={EVENT_ICONS.get(icon) ?? UNOFFICIAL_ICONS.get(icon) ?? PUZZLE_ICONS.get(icon)}
    ariaLabel={ariaLabel}
    {...rest}
  />
);
