import type { PickerGroup } from '../catalogue/picker/event-picker-choices.ts';
import { fromWcaEventId } from '../catalogue/wca-event-ids.ts';

/** The picker's groups with the given events alone. */
export const filterEventGroups = (groups: readonly PickerGroup[], events: readonly string[]): PickerGroup[] =>
  groups
    .map((group) => ({ ...group, items: group.items.filter(({ id }) => events.includes(fromWcaEventId(id) ?? id)) }))
    .filter(({ items }) => items.length > 0);
