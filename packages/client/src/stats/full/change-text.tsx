/*
 * Shows a change styled by its tone, or nothing without one.
 */
import type { ChangeMark } from './overview-figures.ts';

export const ChangeText = ({ mark }: { mark: ChangeMark | undefined }) =>
  mark && <span className={`change-mark change-mark--${mark.tone}`}>{mark.text}</span>;
