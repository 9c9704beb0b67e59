/*
 * Runs the history panel and the detail of a solve in a real browser, since much of what is
 * checked is scrolling, focus, measured boxes and computed styles. Each test gets a fresh root. A
 * second show within a test renders into the same root, so it acts as an update with new props and
 * not as a new mount; that is how solves arrive or vanish beneath an open menu, a selection or a
 * comparison. Rows are found by the number in their accessible name, where 1 is the oldest solve.
 */
import { createRef, type ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { localizer } from '../base/localized-text.ts';
import { mbldSolve, solvesOf } from '../records/solve-fixtures.ts';
import { historyLabels } from '../stats/stats-words.ts';
import { dateInputLabels } from '../ui/dates/date-input-labels.ts';
import { SolveDetail, type SolveDetailProps } from './detail/solve-detail.tsx';
import { HistoryPanel, type HistoryPanelHandle, type HistoryPanelProps } from './history-panel.tsx';
import '../ui/tokens.css';
import '../ui/page.css';

let root: Root;
beforeEach(async () => {
  await page.viewport(800, 700);
  root = createRoot(document.body.appendChild(document.createElement('div')));
});
afterEach(() => {
  root.unmount();
  vi.restoreAllMocks();
});

/**
 * flushSync finishes the render before the next line of a test runs. The fixed height gives the
 * list a bounded box to scroll in.
 */
const show = (content: ReactNode) =>
  flushSync(() => root.render(<div style={{ display: 'flex', height: 600 }}>{content}</div>));
/**
 * Oldest first, so 12 is row 1 and 10, the newest, is row 4.
 */
const solves = solvesOf([12, 11, 13, 10]);
const showPanel = (props: Partial<HistoryPanelProps>) =>
  show(
    <HistoryPanel
      solves={solves}
      historyContextKey="home|333"
      isZh={false}
      dateRangeLabels={dateInputLabels('en')}
      rollingPickerLabels={historyLabels('en').rollingPicker}
      onRollingColumnsChange={() => {}}
      onRowClick={() => {}}
      {...props}
    />,
  );
const showDetail = (props: Partial<SolveDetailProps>) =>
  show(<SolveDetail solve={solves[0]!} index={0} localize={localizer('en')} onClose={() => {}} {...props} />);
/**
 * A name is matched as a part of the whole, so the comma matters: without it "# 1" would also find
 * "# 12".
 */
const row = (number: number) => page.getByRole('button', { name: `# ${number},` });
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('a quick menu outlasts new rows, and goes with its solve', async () => {
  const props = { onQuickDelete: () => {}, onQuickMenuOpenChange: vi.fn() };
  showPanel(props);
  // The menu now belongs to the second solve. The update that follows adds a fifth, which pushes
  // that row down in a list that starts with the newest.
  await row(2).click({ button: 'right' });
  showPanel({ ...props, solves: solvesOf([12, 11, 13, 10, 9]) });
  await expect.element(row(5)).toBeVisible();
  expect(
    page
      .getByRole('menuitem')
      .elements()
      .map((item) => item.textContent),
  ).toEqual(['Copy scramble', 'Delete']);

  // slice(2) drops the first two solves, and with them the one whose menu is open.
  showPanel({ ...props, solves: solves.slice(2) });
  await expect.element(page.getByRole('menu')).not.toBeInTheDocument();
  // One opening and one closing: the update in between must not have been told as a change, nor
  // the closing twice.
  expect(props.onQuickMenuOpenChange.mock.calls.map(([open]) => open)).toEqual([true, false]);
});

test('a failed deletion keeps the selection; an answer for another list is dropped', async () => {
  const confirm = vi.spyOn(window, 'confirm').mockReturnValue(true);
  let answer: (done: boolean) => void = () => {};
  // The first call resolves to false at once, as a failed deletion. Later calls stay pending until
  // the test calls answer, which leaves time to change the list in between.
  const onBulkDelete = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve))).mockResolvedValueOnce(false);
  showPanel({ onBulkDelete });
  await button('Select').click();
  await row(3).click();
  await button('Delete 1 selected').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Unable to delete solves. Try again.');
  expect(confirm).toHaveBeenCalledWith('Delete 1 selected solve? This cannot be undone.');

  await button('Delete 1 selected').click();
  // The third row is still selected after the failure, so the second attempt asks for the same id.
  expect(onBulkDelete).toHaveBeenLastCalledWith(['solve-3']);
  // Another context key stands for another list, shown while the deletion is still unanswered.
  showPanel({ onBulkDelete, historyContextKey: 'away|333' });
  await button('Compare').click();
  // The late success belongs to the former list. Were it applied, it could end the comparison just
  // begun; instead, the next click counts as its first pick.
  answer(true);
  await row(1).click();
  await expect.element(page.getByText('(1/2 selected)')).toBeVisible();
});

test('a list that became shorter than where it stood shows its last rows at once', async () => {
  const many = solvesOf(Array.from({ length: 80 }, () => 12));
  showPanel({ solves: many });
  const list = document.querySelector('.history-list')!;
  // The newest solve is at the top, so the far end of the list is where row 1 gets drawn.
  list.scrollTop = list.scrollHeight;
  await expect.element(row(1)).toBeVisible();

  // 60 of the 80 solves remain, so the old scroll position may lie beyond the new end. The boxes
  // are read without waiting, because the list must be right in its first drawing.
  showPanel({ solves: many.slice(20) });
  const head = list.querySelector('.history-columns-head')!.getBoundingClientRect();
  const firstRow = list.querySelector('.history-row')!.getBoundingClientRect();
  // A first row that began below the head's lower edge would leave an empty strip between them.
  expect(firstRow.top).toBeLessThanOrEqual(head.bottom);
});

test('keys scroll the list and move between its rows, however far or fast', async () => {
  showPanel({ solves: solvesOf(Array.from({ length: 200 }, () => 12)) });
  // The second row from the top. Home and End below bring the far rows into the document, but the
  // focus stays here, as the count of arrow presses shows.
  (row(199).element() as HTMLElement).focus();
  await userEvent.keyboard('{End}');
  await expect.element(row(1)).toBeInTheDocument();
  await userEvent.keyboard('{Home}');
  await expect.element(row(200)).toBeInTheDocument();

  const arrow = () => new KeyboardEvent('keydown', { key: 'ArrowDown', bubbles: true });
  // All 150 presses are sent in one task, each to whatever has the focus at that moment. Starting
  // from row 199 they must end at 199 - 150 = 49, with no press lost while rows are being drawn.
  for (let presses = 0; presses < 150; presses++) document.activeElement?.dispatchEvent(arrow());
  await expect.element(row(49)).toHaveFocus();
  // Row 48 is the next one down, and has to be drawn along with the focused one.
  await expect.element(row(48)).toBeInTheDocument();
});

test('letters twice as large leave a narrow row room for its marks', async () => {
  // Registered before the style is set, so that a failing test does not leave the large letters to
  // the tests after it.
  onTestFinished(() => document.documentElement.removeAttribute('style'));
  document.documentElement.style.fontSize = '200%';
  await page.viewport(390, 700);
  // The times fall from 30 to 19, so each solve beats those before it and carries a PB mark beside
  // its penalty: the fullest case for a narrow row.
  showPanel({
    solves: solvesOf(Array.from({ length: 12 }, (_, place) => 30 - place)).map((solve) => ({
      ...solve,
      penalty: '+2',
    })),
  });
  await expect.element(row(12)).toHaveTextContent('(+2)PB');
  const boxes = [...document.querySelectorAll('.history-row, .history-row-extras')];
  // A scrollWidth above the clientWidth means content that spills over. Comparing the offending
  // elements with an empty list shows in a failure which ones they are.
  expect(boxes.filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth)).toEqual([]);
});

test('multi-blind results are not made smaller for averages that they lack', async () => {
  await page.viewport(320, 700);
  // Two solves are too few for the averages, while their results are long and the screen is
  // narrow. The row must still have letters as large as those of the list.
  showPanel({ solves: [mbldSolve(49, 60, 3500), mbldSolve(48, 60, 3400)] });
  await expect.element(row(1)).toBeVisible();
  const [listLetters, rowLetters] = ['.history-list', '.history-row'].map(
    (part) => getComputedStyle(document.querySelector(part)!).fontSize,
  );
  expect(rowLetters).toBe(listLetters);
});

test('the comparison closes when one of its solves goes, and frees the timer', async () => {
  const props = { ref: createRef<HistoryPanelHandle>(), onBlockingChange: vi.fn() };
  showPanel(props);
  await button('Compare').click();
  await row(1).click();
  await row(2).click();
  await button('Compare these 2').click();
  await expect.element(page.getByText('Neither solve has stage data')).toBeVisible();

  // Drops the first solve, one of the two being compared. The comparison closes, and with one pick
  // left its button is disabled.
  showPanel({ ...props, solves: solves.slice(1) });
  await expect.element(button('Compare these 2')).toBeDisabled();
  expect(props.onBlockingChange.mock.calls).toEqual([[true], [false]]);
  // dismiss tells whether there was something to put away. The first call ends the comparing that
  // is still on, the second finds nothing; flushSync lets the second see what the first has
  // changed.
  expect([1, 2].map(() => flushSync(() => props.ref.current?.dismiss()))).toEqual([true, false]);
});

test.each([
  ['the field is taken away', () => show(null)],
  ['the app is put aside', () => document.dispatchEvent(new Event('visibilitychange'))],
])('a comment being typed is saved once when %s', (_, interrupt) => {
  const onChangeComment = vi.fn();
  showDetail({ onChangeComment, autoFocusComment: true });
  // All in one task: between keys that are sent one by one, a busy machine may leave a pause that saves too.
  flushSync(() => document.execCommand('insertText', false, 'Pop'));
  interrupt();
  expect(onChangeComment.mock.calls).toEqual([['Pop']]);
  // Unmounts after the interruption has already saved, which must not save the same text again.
  show(null);
  expect(onChangeComment).toHaveBeenCalledOnce();
});

test('a comment is saved when the typing pauses', async () => {
  const onChangeComment = vi.fn();
  showDetail({ onChangeComment, autoFocusComment: true });
  await userEvent.keyboard('Pop');
  // Polling waits for the save without fixing in the test how long the pause has to be.
  await expect.poll(() => onChangeComment.mock.lastCall).toEqual(['Pop']);
});

/**
 * The gaps are 1000, 200, 700 and 100 ms. In the case below the memo takes the first 1000 ms, so
 * the first gap is not a pause and the longest is 700 ms, the only one above 0.5 s.
 */
const moves = [0, 1000, 1200, 1900, 2000].map((ts, place) => ({ m: ['U', 'R2', 'x', 'M', "F'"][place]!, ts }));

test.each([
  [
    { timeMs: 9000, stages: { cross: 1500, f2l: 6000, pll: 9000 } },
    'Cross1.501.50F2L4.506.00OLL——PLL3.009.00Total9.00',
  ],
  [{ bld: { memoMs: 20_000 } }, 'Memo12.0012.00Execution0.0012.00'],
  [mbldSolve(1, 2, 2700), 'Net score1 − 1 = 0Time45:00Scored DNF'],
  [{ timeMs: 3000, bld: { memoMs: 1000 }, moves }, 'QTM31.50 tpsLongest pause0.70s1 × >0.5s'],
])('the detail tells what is known of a solve (%#)', async (known, text) => {
  // The known parts are laid over the first solve, so a case that gives no time keeps its 12 s.
  showDetail({ solve: { ...solves[0]!, ...known } });
  await expect.element(page.getByRole('dialog')).toHaveTextContent(text);
});

test('with a report the detail is a page, which tells once that it has come and once that it has gone', async () => {
  const props = { report: <p>Report</p>, onEntered: vi.fn(), onClose: vi.fn() };
  showDetail(props);
  await expect.poll(() => props.onEntered).toHaveBeenCalledOnce();
  // The request only starts the leaving: onClose is not called in the same step. Escape, pressed
  // meanwhile, must not add a second call.
  showDetail({ ...props, closeRequested: true });
  expect(props.onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => props.onClose).toHaveBeenCalledOnce();
});
