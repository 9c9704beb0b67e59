/** The settings that no other subject opens, and what leads from their Data category. */
import { quarnelFile } from '@tavrinel/client/transfer/formats/file-fixtures.ts';
import type { Page } from 'playwright';
import { chooseFile, openDataSettings, openSettings } from './data-settings.ts';
import { storeSampleHistory } from './sample-history.ts';
import { chooseFromMore } from './trainer-screens.ts';

/**
 * Takes the last part of the id only; the settings of other categories need their full id.
 */
const setting = (page: Page, id: string) => page.locator(`[data-setting-id="settings.data.${id}"]`);
const openAdvanced = (page: Page) => openSettings(page, 'advanced', /^(Advanced|高级)$/);

export const settingsScreens: Record<string, (page: Page) => Promise<void>> = {
  settings: (page) => openSettings(page, 'timer', /^(Timing|计时)$/),
  'settings-scramble': (page) => openSettings(page, 'scramble', /^(Scrambles|打乱)$/),
  // Goes one step further than `settings-scramble`, to what the setting's button opens.
  async 'settings-orientation'(page) {
    await openSettings(page, 'scramble', /^(Scrambles|打乱)$/);
    await page.locator('[data-setting-id="settings.scramble.pre-orientation"] button').click();
  },
  'settings-appearance': (page) => openSettings(page, 'appearance', /^(Appearance|外观)$/),
  'settings-sound': (page) => openSettings(page, 'sound', /^(Sound|声音)/),
  // The key map is scrolled to the top of the view, so that as much of it as possible is in the
  // picture.
  async 'settings-keys'(page) {
    await openAdvanced(page);
    await page.locator('[data-setting-id="settings.advanced.keymap"]').evaluate((keys) => keys.scrollIntoView());
  },
  data: openDataSettings,
  async 'data-backups'(page) {
    await openDataSettings(page);
    // A backup is made before the list is opened, so that the list has something to show.
    await setting(page, 'local-backup-create').click();
    await setting(page, 'local-backup-list').click();
    await setting(page, 'local-backup-restore').scrollIntoViewIfNeeded();
  },
  async 'data-import'(page) {
    await openDataSettings(page);
    // Both sessions share this one entry and differ only in name.
    const entries = [[[0, 4321], 'R', '', 1.7e9]];
    const file = quarnelFile({ 1: { name: 'Sunday practice', entries }, 2: { name: 'Pyra', entries } });
    // The file is handed over from memory, so none has to lie on the disk. The empty type leaves
    // only the name and the content to tell what it is.
    await chooseFile(page, { name: 'solves.txt', mimeType: '', buffer: Buffer.from(file) });
    await setting(page, 'import-complete').scrollIntoViewIfNeeded();
  },
  // Storing the history starts the app again, which would undo a change to `window`, so `print` is
  // replaced only after that.
  async print(page) {
    await storeSampleHistory(page, 30);
    // Takes the place of the browser's own print dialog, and marks the body instead. The wait
    // below sees that mark once the app has asked to print.
    await page.evaluate('window.print = () => { document.body.dataset.printed = "" }');
    await chooseFromMore(page, /^(Print|打印)/);
    await page.locator('body[data-printed]').waitFor();
    // Print styles come on last, so the menu is still used as on a screen and the picture shows
    // the page as paper would.
    await page.emulateMedia({ media: 'print' });
  },
};
