/** What can be done in the detail view of one solve; the ids also mark its controls. */
export const SOLVE_DETAIL_ACTIONS = Object.freeze([
  {
    id: 'solve.detail.penalty',
    effect: 'set-penalty',
    visibility: 'always',
    disabledWhen: 'penalty-handler-missing',
  },
  {
    id: 'solve.detail.comment',
    effect: 'persist-comment-on-blur',
    visibility: 'always',
    disabledWhen: 'comment-handler-missing',
  },
  {
    id: 'solve.detail.move-session',
    effect: 'move-solve-and-close',
    visibility: 'other-session-available',
    disabledWhen: 'move-handler-missing',
  },
  {
    id: 'solve.detail.delete',
    effect: 'delete-solve-and-close',
    visibility: 'always',
    disabledWhen: 'delete-handler-missing',
  },
  { id: 'solve.detail.close', effect: 'close-detail', visibility: 'always', disabledWhen: 'close-handler-missing' },
] as const);

/**
 * The flags tell which handlers the owner of the view has supplied, not whether the solve itself
 * permits the change.
 */
export interface SolveDetailCapabilities {
  canChangePenalty: boolean;
  canComment: boolean;
  canMove: boolean;
  canDelete: boolean;
  canClose: boolean;
  /** Sessions other than the solve's own. */
  moveTargetCount: number;
}

/**
 * The literal types of the table survive, so an id that is not in it fails to compile.
 */
export type SolveDetailAction = (typeof SOLVE_DETAIL_ACTIONS)[number] & { visible: boolean; disabled: boolean };

/**
 * Visibility and disabling are worked out apart: with a move handler but no other session, the
 * move action is enabled yet hidden.
 */
export function solveDetailActions(capabilities: SolveDetailCapabilities): SolveDetailAction[] {
  const { canChangePenalty, canComment, canMove, canDelete, canClose, moveTargetCount } = capabilities;
  // Keyed by the disabledWhen values of the table, so a new reason there needs an entry here.
  const missing = {
    'penalty-handler-missing': !canChangePenalty,
    'comment-handler-missing': !canComment,
    'move-handler-missing': !canMove,
    'delete-handler-missing': !canDelete,
    'close-handler-missing': !canClose,
  };
  // Rows are copied, as the table is frozen and shared. Hidden actions stay in the list, so a
  // lookup by id still finds them.
  return SOLVE_DETAIL_ACTIONS.map((action) => ({
    ...action,
    visible: action.visibility === 'always' || moveTargetCount > 0,
    disabled: missing[action.disabledWhen],
  }));
}
