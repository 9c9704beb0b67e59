/** Every screen of the app, for its picture and its accessibility check. */
import type { Page } from 'playwright';
import { accountScreens } from './account-screens.ts';
import { battleScreens } from './battle-screens.ts';
import { chartScreens } from './chart-screens.ts';
import { deviceScreens } from './device-screens.ts';
import { hintScreens } from './hint-screens.ts';
import { historyScreens } from './history-screens.ts';
import { officialScreens } from './official-screens.ts';
import { rankScreens } from './rank-screens.ts';
import { reconScreens } from './recon-screens.ts';
import { roomScreens } from './room-screens.ts';
import { seedScreens } from './seed-screens.ts';
import { settingsScreens } from './settings-screens.ts';
import { stageSolverScreens } from './stage-solver-screens.ts';
import { timerScreens } from './timer-screens.ts';
import { trainerScreens } from './trainer-screens.ts';

/** Each screen's name, and how a person gets there. */
export const screens: Record<string, (page: Page) => Promise<void>> = {
  ...timerScreens,
  ...settingsScreens,
  ...hintScreens,
  ...stageSolverScreens,
  ...accountScreens,
  ...rankScreens,
  ...battleScreens,
  ...roomScreens,
  ...historyScreens,
  ...officialScreens,
  ...chartScreens,
  ...deviceScreens,
  ...reconScreens,
  ...seedScreens,
  ...trainerScreens,
};
