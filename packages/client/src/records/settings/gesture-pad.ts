/**
 * The eight quick actions that a drag on the timing surface picks by its direction.
 *
 * Direction 0 points right; the others follow counter-clockwise, 45 degrees apart.
 */
import type { LocalizedText } from '../../base/localized-text.ts';

export type GestureActionId =
  | ('next-scramble' | 'penalty-ok' | 'toggle-plus2' | 'toggle-dnf')
  | ('prev-scramble' | 'comment-last' | 'delete-last' | 'copy-scramble');

export interface GestureAction {
  readonly direction: number;
  readonly id: GestureActionId;
  readonly copy: LocalizedText;
  readonly enabledWhen: 'always' | 'has-last-solve' | 'has-previous-scramble';
}

export const gesturePadActions: readonly GestureAction[] = Object.freeze([
  { direction: 0, id: 'next-scramble', copy: { en: 'Next', zh: '下一个' }, enabledWhen: 'always' },
  { direction: 1, id: 'penalty-ok', copy: { en: 'OK', zh: 'OK' }, enabledWhen: 'has-last-solve' },
  { direction: 2, id: 'toggle-plus2', copy: { en: '+2', zh: '+2' }, enabledWhen: 'has-last-solve' },
  { direction: 3, id: 'toggle-dnf', copy: { en: 'DNF', zh: 'DNF' }, enabledWhen: 'has-last-solve' },
  { direction: 4, id: 'prev-scramble', copy: { en: 'Prev', zh: '上一个' }, enabledWhen: 'has-previous-scramble' },
  { direction: 5, id: 'comment-last', copy: { en: 'Note', zh: '注释' }, enabledWhen: 'has-last-solve' },
  { direction: 6, id: 'delete-last', copy: { en: 'Del', zh: '删除' }, enabledWhen: 'has-last-solve' },
  { direction: 7, id: 'copy-scramble', copy: { en: 'Copy', zh: '复制' }, enabledWhen: 'always' },
]);

export interface GesturePadContext {
  hasLastSolve: boolean;
  hasPreviousScramble: boolean;
}

export function gesturePadStates(context: GesturePadContext): (GestureAction & { enabled: boolean })[] {
  const met = {
    always: true,
    'has-last-solve': context.hasLastSolve,
    'has-previous-scramble': context.hasPreviousScramble,
  };
  return gesturePadActions.map((action) => ({ ...action, enabled: met[action.enabledWhen] }));
}

export const gestureActionAt = (direction: number): GestureAction | undefined => gesturePadActions[direction];

export const gestureLabels = (isChinese: boolean): string[] =>
  gesturePadActions.map(({ copy }) => (isChinese ? copy.zh : copy.en));

export interface GestureThresholds {
  /** Movement that still counts as a tap. */
  tapSlopPx: number;
  /** Radius around the press in which no direction is chosen. */
  deadZonePx: number;
  /** Within this time a short flick is a gesture already; a mouse needs no such grace. */
  quickFlickGraceMs: number | null;
}

export const gestureThresholdsFor = (pointerType: string): GestureThresholds =>
  pointerType === 'mouse'
    ? { tapSlopPx: 10, deadZonePx: 44, quickFlickGraceMs: null }
    : { tapSlopPx: 18, deadZonePx: 90, quickFlickGraceMs: 200 };

/** Fingers creep while they hold: slow movement becomes a gesture only once it is far away. */
export function gesturePastThreshold(distancePx: number, elapsedMs: number, thresholds: GestureThresholds): boolean {
  const { tapSlopPx, deadZonePx, quickFlickGraceMs } = thresholds;
  if (!(Number.isFinite(distancePx) && Number.isFinite(elapsedMs))) return false;
  const flicked = quickFlickGraceMs === null || elapsedMs <= quickFlickGraceMs;
  return (flicked && distancePx > tapSlopPx) || (quickFlickGraceMs !== null && distancePx >= deadZonePx);
}

/** Of a drag in screen pixels, y downwards; -1 inside the dead zone. */
export function gestureDirection(dx: number, dy: number, deadZonePx: number): number {
  if (![dx, dy, deadZonePx].every(Number.isFinite) || Math.hypot(dx, dy) < deadZonePx) return -1;
  const turn = -Math.atan2(dy, dx) / Math.PI;
  return Math.floor(turn * 4 + 8.5) % 8;
}
