/** The Data category of the built app as a person uses it, for pictures, measurements and tests. */
import type { Download, FileChooser, Page } from 'playwright';

export const openDataSettings = (page: Page): Promise<void> => openSettings(page, 'data', /^(Data|数据)$/);

/**
 * `category` is the value in the drop-down list, `name` the label of the button that stands in its
 * place when the list isn't visible.
 */
export async function openSettings(page: Page, category: string, name: RegExp): Promise<void> {
  await page.getByRole('button', { name: /^(Settings|设置)$/ }).click();
  await page.locator('.settings-dialog').waitFor();
  const list = page.locator('.settings-category select');
  // `isVisible` answers at once without waiting, so the dialog must be there already; otherwise
  // this would take the wrong branch.
  if (await list.isVisible()) await list.selectOption(category);
  else await page.locator('.settings-dialog').getByRole('button', { name }).click();
}

export async function download(page: Page, name: string): Promise<Download> {
  // The wait begins before the click, since a download that started earlier would be missed.
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name, exact: true }).click(),
  ]);
  return file;
}

export async function chooseFile(page: Page, file: Parameters<FileChooser['setFiles']>[0]): Promise<void> {
  const button = page.locator('[data-setting-id="settings.data.import-file"]');
  // As with a download, the chooser is awaited from before the click that opens it.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()]);
  await chooser.setFiles(file);
}
