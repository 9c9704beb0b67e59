/*
 * Joins the case picker to root state: a pick stores the selection and leaving the drill clears
 * it, while closing the layer is a separate step that keeps the selection.
 */
import { DrillCasePicker } from '../../trainers/cases/drill-case-picker.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { activeEvent, languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';

/**
 * Every event but `pll` opens the picker on `oll`.
 */
function DrillPicker() {
  const { root } = useApp();
  return (
    <DrillCasePicker
      activeCase={useRoot((state) => state.drillSelection)}
      initialType={useRoot(activeEvent) === 'pll' ? 'pll' : 'oll'}
      language={useRoot(languageOf)}
      onPick={(drillSelection) => root.setState({ drillSelection })}
      onExit={() => root.setState({ drillSelection: undefined })}
      onClose={() => closeLayer(root, 'timer.drill-picker')}
    />
  );
}

export const subject: Subject = { places: { dialogs: DrillPicker } };
