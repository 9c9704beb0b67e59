import { EventIcon } from '../icons/event-icon.tsx';
import type { PickerItem } from './event-picker-choices.ts';

export const hasItemPicture = (item: PickerItem): boolean => Boolean(item.iconClass || item.textLabel);

/** What stands for an event beside or without its name. */
export const ItemPicture = ({ item }: { item: PickerItem }) => (
  <span className="event-picture" aria-hidden="true">
    {item.iconClass ? <EventIcon icon={item.iconClass} /> : (item.textLabel ?? item.id)}
  </span>
);
