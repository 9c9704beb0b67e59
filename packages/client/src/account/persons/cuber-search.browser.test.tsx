/*
 * Mounts the search in a real browser, types into its field and reads the names it offers. `show`
 * renders it inside `Form`, which keeps the picked person as a real parent would, and unmounts it
 * when the test ends. One test goes through the persons index, made here of three rows, while the
 * other holds back id lookups to settle their order.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CuberSearch, type CuberSearchProps } from './cuber-search.tsx';
import type { WcaPerson } from './wca-persons.ts';
import '../../ui/tokens.css';
import '../../ui/page.css';

vi.mock('../../server/addresses.ts', () => {
  // The rows stand in the reverse of the wanted order. For `ana lima`, `cuberMatchRank` gives 2 to
  // `Diana Lima`, which merely contains it, 1 to `Ana Limas`, which begins with it, and 0 to the
  // last, which equals it once the brackets are removed.
  const rows = ['Diana Lima', 'Ana Limas', 'Ana Lima (安娜)'].map((name, row) => [`2099MADE0${row}`, name, 'BR']);
  // The blob holds plain JSON, which the index loader takes as it is because the first two bytes
  // are not those of gzip.
  return { staticAssetUrl: () => URL.createObjectURL(new Blob([JSON.stringify(rows)])), wcaApiUrl: String };
});

function Form(props: Partial<CuberSearchProps>) {
  const [value, setValue] = useState<WcaPerson>();
  // `onChange` comes after the spread, so props from a test cannot cut the form off from the
  // picked person.
  return <CuberSearch {...{ value, ...props }} onChange={setValue} isZh={false} allowFreeText placeholder="Name" />;
}

function show(props: Partial<CuberSearchProps>) {
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  root.render(<Form {...props} />);
  onTestFinished(() => root.unmount());
  return page.getByRole('combobox', { name: 'Name' });
}

const offered = () => [...document.querySelectorAll('[role="option"] .cuber-name')].map((name) => name.textContent);

test('the index offers the very person first, and the keys pick her', async () => {
  // The search by name finds nobody, so the offered rows must come from the index.
  const field = show({ searchPersons: async () => [] });
  await field.fill('ana lima');
  await expect.poll(offered).toEqual(['Ana Lima', 'Ana Limas', 'Diana Lima']);
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await page.getByRole('button', { name: 'Clear' }).hover();
  // Name and id are separate elements, so their texts join without a space. The final 2 is the row
  // number of the third name.
  expect(document.querySelector('.cuber-search')?.textContent).toBe('Ana Lima2099MADE02');
  await page.getByRole('button', { name: 'Clear' }).click();
  await field.fill('nobody');
  const notice = page.getByText('No WCA match; the typed name will be saved');
  await notice.click();
  await expect.element(notice).not.toBeInTheDocument();
});

test('an id is looked up, and an answer for an earlier text is dropped', async () => {
  // Holds the resolver of each lookup under its id, so the test decides when and in what order the
  // answers arrive.
  const answers = new Map<string, () => void>();
  const getPerson = (id: string) =>
    new Promise<WcaPerson>((resolve) => answers.set(id, () => resolve({ id, name: id, country_iso2: '' })));
  const field = show({ getPerson });
  for (const id of ['2099MADE08', '2099MADE09']) {
    await field.fill(id.toLowerCase());
    await expect.poll(() => answers.has(id)).toBe(true);
  }
  await expect.element(page.getByText('Searching…')).toBeVisible();
  // The later lookup is answered first; the answer for the earlier id then arrives and must not
  // replace it.
  answers.get('2099MADE09')!();
  answers.get('2099MADE08')!();
  await expect.poll(offered).toEqual(['2099MADE09']);
});
