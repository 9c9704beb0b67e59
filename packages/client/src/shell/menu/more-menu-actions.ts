/*
 * Holds the menu's rows as data and works out their state for a context. The table gives ids,
 * order and conditions; `visibleMoreMenuActions` filters it and adds the flags, and
 * `buildMoreMenuItems` then adds the label and the handler. Nothing here runs an action or touches
 * the store, so the rules can be tested with plain values.
 */
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import { isDrillEvent, isSpeffzEvent } from '../../catalogue/practice-events.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';

/** The timer toolbar's overflow menu as a table: which actions exist, when each shows and when it can be used. */

type Visibility = 'always' | 'compact-viewport' | 'drill-event' | 'speffz-event';

/**
 * The generic `Id` and `as const` keep each id as a literal type; with a plain `string` the union
 * of ids below would be lost.
 */
const row = <Id extends string>(id: Id, effect: string, visibility: Visibility = 'always') =>
  ({ id, effect, visibility, disabledWhen: 'never', danger: false }) as const;

/**
 * The order here is the order in the menu. The last row spreads the defaults first, so that its
 * own `disabledWhen` and `danger` replace them.
 */
export const moreMenuActions = Object.freeze([
  row('more.marks', 'navigate-scramble-marks'),
  row('more.stats-mobile', 'open-full-stats', 'compact-viewport'),
  row('more.language-mobile', 'toggle-language', 'compact-viewport'),
  row('more.drill', 'open-drill-picker', 'drill-event'),
  row('more.bld-helper', 'open-speffz-helper', 'speffz-event'),
  row('more.fullscreen', 'toggle-fullscreen'),
  row('more.manual-entry', 'open-manual-result-entry'),
  row('more.replay', 'prompt-and-import-replay'),
  row('more.solver', 'open-general-333-solver'),
  row('more.bulk', 'open-bulk-scramble-generator'),
  row('more.print', 'print-timer'),
  {
    ...row('more.clear-event', 'confirm-clear-current-event'),
    disabledWhen: 'no-current-event-solves',
    danger: true,
  } as const,
]);

/**
 * Derived from the table: a new row does not compile until it has a label here and an icon in the
 * menu's list.
 */
export type MoreMenuActionId = (typeof moreMenuActions)[number]['id'];
export type MoreMenuAction = (typeof moreMenuActions)[number];

export const moreMenuLabels: Readonly<Record<MoreMenuActionId, LocalizedText>> = Object.freeze({
  'more.marks': { en: 'Scramble marks', zh: '打乱足迹' },
  'more.stats-mobile': { en: 'Stats', zh: '统计' },
  // Names the other language, in that language.
  'more.language-mobile': { en: 'Language: 中文', zh: '语言：EN' },
  'more.drill': { en: 'Drill mode', zh: '专项练习' },
  'more.bld-helper': { en: 'BLD helper', zh: '盲拧助手' },
  'more.fullscreen': { en: 'Fullscreen', zh: '全屏' },
  'more.manual-entry': { en: 'Manual entry', zh: '手动录入' },
  'more.replay': { en: 'Paste replay URL', zh: '粘贴 replay 链接' },
  'more.solver': { en: 'Solver', zh: '通用求解器' },
  'more.bulk': { en: 'Bulk scrambles', zh: '批量打乱' },
  'more.print': { en: 'Print', zh: '打印' },
  'more.clear-event': { en: 'Clear current event', zh: '清空当前项目' },
});

/**
 * What the rows depend on, taken as plain values by the caller.
 */
export interface MoreMenuContext {
  readonly compactViewport: boolean;
  /** A set of cases to drill is chosen. */
  readonly drillActive: boolean;
  readonly event: TimerEventId;
  readonly fullscreen: boolean;
  /** Solves of the current event in the active session. */
  readonly solveCount: number;
}

export interface MoreMenuActionState {
  readonly active: boolean;
  readonly disabled: boolean;
  readonly visible: boolean;
}

/**
 * Hidden rows are filtered out, so `visible` is true in each result. A row that cannot be used now
 * stays in the list as disabled.
 */
export function visibleMoreMenuActions(context: MoreMenuContext): (MoreMenuAction & MoreMenuActionState)[] {
  const { compactViewport, drillActive, event, fullscreen, solveCount } = context;
  // Typed over the whole of `Visibility`, so a new kind of condition must be answered here too.
  const shown: Readonly<Record<Visibility, boolean>> = {
    always: true,
    'compact-viewport': compactViewport,
    'drill-event': isDrillEvent(event),
    'speffz-event': isSpeffzEvent(event),
  };
  // Rows not named here are never active. For `333bld` with a drill chosen, nothing is marked, as
  // it is not a drill event.
  const active: { readonly [Id in MoreMenuActionId]?: boolean } = {
    'more.fullscreen': fullscreen,
    'more.drill': drillActive && isDrillEvent(event),
  };
  // Zero, a negative number, NaN and infinity all count as no solves. That disables
  // `more.clear-event` and leaves the other rows as they are.
  const hasSolves = Number.isFinite(solveCount) && solveCount > 0;
  return moreMenuActions
    .filter(({ visibility }) => shown[visibility])
    .map((action) => ({
      ...action,
      visible: true,
      active: active[action.id] ?? false,
      disabled: action.disabledWhen === 'no-current-event-solves' && !hasSolves,
    }));
}

/**
 * Gives both languages, and the caller picks one. With "3x3" and 12 the English text is: Clear all
 * 12 solves of "3x3"?
 */
export const clearEventConfirmText = (eventName: string, count: number): LocalizedText => ({
  en: `Clear all ${count} solves of "${eventName}"?`,
  zh: `清空当前项目「${eventName}」的所有 ${count} 次成绩？`,
});

export interface MoreMenuItem extends MoreMenuActionState {
  readonly id: MoreMenuActionId;
  readonly label: string;
  readonly danger: boolean;
  /**
   * Undefined when no handler was given for the id. The timer's menu filters such items out, and
   * the list would draw them disabled.
   */
  readonly onSelect?: (() => void) | undefined;
}

export type MoreMenuHandlers = { readonly [Id in MoreMenuActionId]?: (() => void) | undefined };

/**
 * Keeps the order of the table and copies only the fields a menu item has, leaving out `effect`
 * and the conditions.
 */
export const buildMoreMenuItems = (
  context: MoreMenuContext,
  language: Language,
  handlers: MoreMenuHandlers,
): MoreMenuItem[] =>
  visibleMoreMenuActions(context).map(({ id, danger, active, disabled, visible }) => ({
    ...{ id, danger, active, disabled, visible },
    label: moreMenuLabels[id][language],
    onSelect: handlers[id],
  }));
