/*
 * Offers the general solver as a tool dialog among the shell's dialogs. ToolDialog gets a loader,
 * so the solver's code stays behind a dynamic import.
 */
import { generalSolverTexts } from '../../solvers/general/general-solver-texts.ts';
import type { Subject } from '../core/subject-loader.ts';
import { ToolDialog } from '../core/tool-dialog.tsx';

const load = async () => (await import('../../solvers/general/general-solver-modal.tsx')).TimerGeneralSolverModal;

const SolverTool = () => <ToolDialog id="timer.solver-tool" title={generalSolverTexts.title} load={load} />;

export const subject: Subject = { places: { dialogs: SolverTool } };
