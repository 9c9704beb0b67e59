/*
 * Registers a dialog as a subject and leaves its modal to a dynamic import, which runs when
 * ToolDialog calls load.
 */
import { bulkTexts } from '../../scramble/bulk/bulk-texts.ts';
import type { Subject } from '../core/subject-loader.ts';
import { ToolDialog } from '../core/tool-dialog.tsx';

const load = async () => (await import('./bulk-dialog.tsx')).BulkDialog;

const BulkTool = () => <ToolDialog id="timer.bulk-tool" title={bulkTexts.title} load={load} />;

export const subject: Subject = { places: { dialogs: BulkTool } };
