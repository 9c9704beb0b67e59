/**
 * `npm run android`, `npm run ios`: makes the native project around the built app, or brings it up to date.
 *
 * The project is no source, and git ignores it. One that exists is kept, with its signing and its push settings.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { type ProjectEdit, projectEdits } from './project-edits.ts';

const app = 'apps/mobile';

/** Capacitor's command line needs a newer Node than the project does. */
function cap(...words: string[]): void {
  const command = ['--loglevel=error', '-y', '-p', 'node@22', '-p', '@capacitor/cli@8.6.2', 'cap', ...words];
  execFileSync('npx', command, { cwd: app, stdio: 'inherit', shell: process.platform === 'win32' });
}

function apply(project: string, { file, from, to }: ProjectEdit): void {
  const path = `${project}/${file}`;
  const text = existsSync(path) ? readFileSync(path, 'utf8') : undefined;
  if (text === undefined && from === undefined) writeFileSync(path, to);
  if (from === undefined || text?.includes(to)) return;
  const edited = text?.replace(from, () => to);
  if (edited === undefined || edited === text) throw new Error(`${path} has no place for: ${to.trim()}`);
  writeFileSync(path, edited);
}

const platform = process.argv[3];
if (platform !== 'android' && platform !== 'ios') throw new Error('Name a platform: android or ios');
const project = `${app}/${platform}`;
if (!existsSync(project)) cap('add', platform);
for (const edit of projectEdits[platform]) apply(project, edit);
cap('sync', platform);
console.log(`Open ${project} in ${platform === 'ios' ? 'Xcode' : 'Android Studio'} to compile it.`);
