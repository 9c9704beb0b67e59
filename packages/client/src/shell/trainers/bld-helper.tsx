/*
 * Registers a dialog and hands it a loader, so that the tool's own module comes by dynamic import.
 */
import { bldHelperTexts } from '../../trainers/bld/bld-helper-texts.ts';
import type { Subject } from '../core/subject-loader.ts';
import { ToolDialog } from '../core/tool-dialog.tsx';

const load = async () => (await import('./bld-tool.tsx')).BldTool;

const BldHelper = () => <ToolDialog id="timer.bld-tool" title={bldHelperTexts.title} load={load} />;

export const subject: Subject = { places: { dialogs: BldHelper } };
