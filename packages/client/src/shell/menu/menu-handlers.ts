/** What each row of the timer's More menu does. A row without a handler is not shown. */
import { siteOrigin } from '../../base/build-addresses.ts';
import { timerEventName } from '../../catalogue/timer-events.ts';
import type { AppServices } from '../app-services.ts';
import { activeEvent, activeSolves, languageOf } from '../core/root-selectors.ts';
import {
  buildMoreMenuItems,
  clearEventConfirmText,
  type MoreMenuActionId,
  type MoreMenuContext,
  type MoreMenuItem,
} from './more-menu-actions.ts';

/**
 * The event's name and the number of solves are read from one state, so the question is consistent
 * in itself. Nothing is cleared unless it is confirmed.
 */
function clearCurrentEvent({ root, solveChanges }: AppServices): void {
  const state = root.getState();
  const language = languageOf(state);
  const question = clearEventConfirmText(timerEventName(activeEvent(state), language), activeSolves(state).length);
  // `question` holds the text in each language; `confirm` blocks until it is answered.
  if (window.confirm(question[language])) void solveChanges.clearCurrentEvent();
}

/**
 * Switches between the two languages: from `zh` to `en`, and from anything else to `zh`.
 */
const toggleLanguage = ({ root, commands }: AppServices) =>
  commands.changeSettings({ language: languageOf(root.getState()) === 'zh' ? 'en' : 'zh' });

/**
 * Keys are checked against the ids of the menu table, but none is required. With a falsy
 * `siteOrigin` the spread adds nothing, so `more.marks` has no handler and its row drops out.
 */
const menuHandlers: { readonly [Id in MoreMenuActionId]?: (services: AppServices) => unknown } = {
  ...(siteOrigin && { 'more.marks': ({ commands }) => commands.openToolsPath('/timer/marks') }),
  'more.stats-mobile': ({ commands }) => commands.openStats(),
  'more.language-mobile': toggleLanguage,
  'more.drill': ({ root }) => root.setState({ openOverlay: 'timer.drill-picker' }),
  'more.bld-helper': ({ root }) => root.setState({ openOverlay: 'timer.bld-tool' }),
  'more.fullscreen': ({ commands }) => commands.toggleFullscreen(),
  'more.manual-entry': ({ commands }) => commands.openManualEntry(),
  'more.replay': ({ root }) => root.setState({ replayLoaderOpen: true }),
  'more.solver': ({ root }) => root.setState({ openOverlay: 'timer.solver-tool' }),
  'more.bulk': ({ root }) => root.setState({ openOverlay: 'timer.bulk-tool' }),
  'more.print': ({ root, timerDriver }) => {
    // Called before the state changes, so that printing does not begin with the timer still armed.
    timerDriver.cancelArm();
    root.setState({ printing: true });
  },
  'more.clear-event': clearCurrentEvent,
};

/**
 * Binds the services to the handlers, lets the table decide on the rows for this context, then
 * drops those that got no handler.
 */
export function timerMenuItems(services: AppServices, context: MoreMenuContext): MoreMenuItem[] {
  // Each handler becomes a function without arguments or result, as the menu items require; a
  // promise it returns is not awaited.
  const handlers = Object.fromEntries(Object.entries(menuHandlers).map(([id, run]) => [id, () => void run(services)]));
  const items = buildMoreMenuItems(context, languageOf(services.root.getState()), handlers);
  return items.filter(({ onSelect }) => onSelect);
}
