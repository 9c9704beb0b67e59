/** F2L slots by their two colours, since "FR" is another pair of pieces in every view. */
import { COLOR_NAMES } from '../../../base/cube-colors.ts';
import type { Language } from '../../../base/localized-text.ts';
import { CubeColorChip } from '../../../ui/controls/cube-color-chip.tsx';
import { CompactSelect } from '../../../ui/popups/compact-select.tsx';
import { stageTexts } from '../stage-texts.ts';
import { colorOfFace, SLOT_NAMES, slotComplement, slotFacesForView, slotsOfLabel } from '../stage-views.ts';

interface InView {
  view: number | undefined;
  language: Language;
}

/**
 * Without a view the slot has no known colours, so its name stands in: slot 2 reads "FR". With a
 * view, the chip shows the two colours, and the title gives the name followed by both colour
 * names.
 */
function SlotChip({ view, language, slot, struck = false }: InView & { slot: number; struck?: boolean }) {
  const colors = slotFacesForView(view, slot)?.map(colorOfFace);
  const name = [SLOT_NAMES[slot], ...(colors ?? []).map((color) => COLOR_NAMES[color][language])].join(' ');
  const title = struck ? `${stageTexts[language].leftLast}: ${name}` : name;
  return (
    <span className="slot-chip" data-struck={struck || undefined} title={title}>
      {colors ? <CubeColorChip colors={colors} title={title} /> : name}
    </span>
  );
}

interface SlotChipsProps extends InView {
  slots: readonly number[];
  /** Three slots are shown as the fourth, struck through. */
  complement?: boolean | undefined;
  title?: string;
}

function SlotChips({ slots, complement, title, ...inView }: SlotChipsProps) {
  // Only exactly three slots have a complement: 0, 1 and 3 become a single struck chip for 2,
  // while 0 and 1 stay two plain chips.
  const leftLast = complement ? slotComplement(slots) : undefined;
  return (
    <span className="slot-chips" title={title}>
      {(leftLast === undefined ? slots : [leftLast]).map((slot) => (
        <SlotChip key={slot} slot={slot} struck={leftLast !== undefined} {...inView} />
      ))}
    </span>
  );
}

/** The slots that a solution solves. With a free pair, its label names that first. */
export function SolutionSlots({ label, hasFreePair, ...inView }: InView & { label: string; hasFreePair: boolean }) {
  // The label's order is kept and must not be sorted, since position tells the free pair from the
  // rest. "FR BL" gives 2 and 0: with a free pair, 2 is the pair in hand and 0 a fixed slot, and
  // the fixed group is drawn first. A label with one slot has no fixed group.
  const slots = slotsOfLabel(label);
  if (!hasFreePair) return <SlotChips slots={slots} complement {...inView} />;
  const { fixedSlots, pairInHand } = stageTexts[inView.language];
  return (
    <span className="slot-chips slot-chips--groups">
      {slots.length > 1 && <SlotChips slots={slots.slice(1)} title={fixedSlots} {...inView} />}
      <SlotChips slots={slots.slice(0, 1)} title={pairInHand} {...inView} />
    </span>
  );
}

export interface SlotSelectProps extends InView {
  label: string;
  /** Slot numbers joined by commas; empty for the best. */
  value: string;
  /**
   * Each option needs at least one slot, as an empty one would join to the same value as the
   * automatic choice. The order inside an option counts too: 0 and 2 make "0,2", which a value of
   * "2,0" does not match.
   */
  options: readonly (readonly number[])[];
  onChange: (value: string) => void;
  complement?: boolean;
}

export function SlotSelect({ label, value, options, onChange, ...look }: SlotSelectProps) {
  const automatic = { value: '', label: stageTexts[look.language].automatic };
  // The joined numbers are both the item's value and what `onChange` hands back. A value that
  // matches no option, such as one left from other options, is labelled as the automatic choice.
  const items = options.map((slots) => ({ value: slots.join(','), label: <SlotChips slots={slots} {...look} /> }));
  return (
    <CompactSelect
      ariaLabel={label}
      label={(items.find((item) => item.value === value) ?? automatic).label}
      items={[automatic, ...items]}
      value={value}
      onChange={onChange}
      popupClassName="slot-list"
      dataNoTimer
    />
  );
}
