/**
 * The pictures that an account may name as its avatar. The app shows none of them, and only checks what it is told.
 *
 * The site keeps adding pets, so theirs are known by form: one missing from a list here would lock its owner out.
 */
import { isText } from '../../base/value-checks.ts';

const AVATAR_SOURCES = ['auto', 'clawd', 'upload'] as const;
export type AvatarSource = (typeof AVATAR_SOURCES)[number];

const mascotPoses: ReadonlySet<string> = new Set([
  ...['idle', 'bubble', 'thinking', 'typing', 'building', 'headphones', 'juggling', 'sweeping', 'carrying'],
  ...['debugger', 'wizard', 'ultrathink', 'boss', 'happy', 'error', 'notification', 'reading', 'yawn', 'doze'],
  ...['sleeping', 'wake'],
]);

export const isAvatarSource = (value: unknown): value is AvatarSource => AVATAR_SOURCES.includes(value as AvatarSource);

export const isAvatarPresetId = (value: unknown): value is string =>
  isText(value) && (mascotPoses.has(value) || /^pet-[0-9a-f]{24}$/.test(value));
