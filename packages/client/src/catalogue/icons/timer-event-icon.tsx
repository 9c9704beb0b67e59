import { EventIcon, type EventIconProps } from './event-icon.tsx';

/** The picture of an event that is named by its id, with or without "event-". */
export function TimerEventIcon({ event, ariaLabel, ...rest }: Omit<EventIconProps, 'icon'> & { event: string }) {
  const id = event.replace(/^event-/, '');
  return <EventIcon icon={`event-${id}`} ariaLabel={ariaLabel ?? id} {...rest} />;
}
