/** What the event picker offers, and what of it is chosen. */
import type { Language } from '../../base/localized-text.ts';
import { scrambleTypeOfEvent, type TimerEventId, TRAINING_SCRAMBLE_TYPES } from '../timer-events.ts';
import { fromWcaEventId } from '../wca-event-ids.ts';
import { TIMER_EVENT_PICKER_GROUPS } from './event-picker-rows.ts';

export interface PickerItem {
  readonly id: string;
  readonly label: string;
  /** The key of its picture. */
  readonly iconClass?: string | undefined;
  /** A short word where there is no picture. */
  readonly textLabel?: string | undefined;
  /** Shown as a submenu; they have none of their own. */
  readonly children?: readonly PickerItem[] | undefined;
}

export interface PickerGroup {
  readonly id: string;
  readonly label?: string | undefined;
  readonly items: readonly PickerItem[];
}

/** Every event of the timer, named in one language. */
export function pickerGroupsIn(language: Language): PickerGroup[] {
  const labelOf = (row: { readonly nameEn: string; readonly nameZh: string }): string =>
    language === 'zh' ? row.nameZh : row.nameEn;
  return TIMER_EVENT_PICKER_GROUPS.map((group) => ({
    id: group.id,
    label: labelOf(group),
    items: group.items.map((item) => ({
      id: item.id,
      label: labelOf(item),
      iconClass: item.iconClass,
      textLabel: item.textLabel,
    })),
  }));
}

export interface PickerQuery {
  readonly groups: readonly PickerGroup[];
  /** In the app's form or the official one. */
  readonly selectedEvent: string;
  /** Takes the 3x3x3 training types out of the menu, into a list beside it. */
  readonly splitTypes: boolean;
  /** Leaves the 2x2x2 training types to their puzzle. */
  readonly combineScrambleTypes: boolean;
}

export interface PickerChoices {
  readonly groups: readonly PickerGroup[];
  /** The id that counts as chosen in the menu. */
  readonly highlighted: string;
  readonly item?: PickerItem | undefined;
  readonly child?: PickerItem | undefined;
  /** The 3x3x3 as scrambled in competition, and its training types. None where the menu holds them. */
  readonly types: readonly { readonly value: TimerEventId; readonly label: string }[];
  readonly type: TimerEventId;
  readonly typeLabel: string;
}

const trainingTypes: ReadonlySet<string> = new Set(
  TRAINING_SCRAMBLE_TYPES.map(({ event }) => event).filter((event) => event !== '333'),
);
const is2x2Training = (id: string): boolean => id === 'eg1' || id === 'eg2';

export function pickerChoices(query: PickerQuery): PickerChoices {
  const { selectedEvent, combineScrambleTypes } = query;
  const labels = new Map(query.groups.flatMap(({ items }) => items.map((item) => [item.id, item.label] as const)));
  const splitTypes = query.splitTypes && labels.has('333');
  const event = fromWcaEventId(selectedEvent);

  const isOffered = ({ id }: PickerItem): boolean =>
    !(combineScrambleTypes && is2x2Training(id)) && !(splitTypes && trainingTypes.has(id));
  const groups = query.groups
    .map((group) => ({ ...group, items: group.items.filter(isOffered) }))
    .filter(({ items }) => items.length > 0);

  let highlighted = selectedEvent;
  if (combineScrambleTypes && is2x2Training(selectedEvent)) highlighted = '222';
  else if (splitTypes && event && scrambleTypeOfEvent(event).puzzle === '333') highlighted = '333';

  const childOf = (item: PickerItem) => item.children?.find(({ id }) => id === highlighted);
  const item = groups
    .flatMap(({ items }) => items)
    .find((candidate) => candidate.id === highlighted || childOf(candidate));

  const typeLabel = (type: TimerEventId | undefined): string => (type && type !== '333' && labels.get(type)) || 'WCA';
  const types = TRAINING_SCRAMBLE_TYPES.filter((type) => labels.has(type.event));
  const hasTypes = splitTypes && !combineScrambleTypes && highlighted === '333' && types.length > 1;
  return {
    groups,
    highlighted,
    item,
    child: item && childOf(item),
    types: hasTypes ? types.map((type) => ({ value: type.event, label: typeLabel(type.event) })) : [],
    type: event ?? '333',
    typeLabel: typeLabel(event),
  };
}
