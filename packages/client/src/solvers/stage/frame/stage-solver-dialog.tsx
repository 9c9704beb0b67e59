/** The solver's place by the timer: a rail beside it on a wide screen, elsewhere a button that opens a sheet. */
import { ChevronRight, Lightbulb, Maximize2, PanelLeftClose } from 'lucide-react';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { IconButton } from '../../../ui/controls/buttons.tsx';
import { useIsWideScreen } from '../../../ui/use-media.ts';
import type { TimerSolverBodyProps } from '../timer-solver-body.tsx';
import { frameTexts } from './frame-texts.ts';
import { LazySolverBody } from './lazy-solver-body.tsx';
import { SolverSheet } from './solver-sheet.tsx';
import './stage-solver-dialog.css';

/**
 * Only a stored "0" keeps the rail shut, so a first visit or a refused storage finds it open.
 * FULL_KEY is read the other way round: only "1" brings the sheet back.
 */
const RAIL_KEY = 'timer.solverHints.panelOpen';
const FULL_KEY = 'timer.solverHints.full';

function readFlag(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    // A web view may refuse its storage.
    return null;
  }
}

function storeFlag(key: string, isOn: boolean): void {
  try {
    localStorage.setItem(key, isOn ? '1' : '0');
  } catch {
    // The choice still holds while the panel is shown.
  }
}

export interface StageSolverDialogProps extends Omit<TimerSolverBodyProps, 'compact' | 'settingsSlot'> {
  sheetOpen: boolean;
  onSheetOpenChange: (open: boolean) => void;
  /** Every new count opens the rail. */
  autoOpenOnSolve?: number;
  /** Turning true closes rail and sheet. Neither this nor the count is remembered as a choice. */
  autoCollapseOnReady?: boolean;
}

export function StageSolverDialog(props: StageSolverDialogProps) {
  const { sheetOpen, onSheetOpenChange, autoOpenOnSolve = 0, autoCollapseOnReady = false, ...body } = props;
  const { language } = body;
  const isWide = useIsWideScreen();
  const [slot, setSlot] = useState<HTMLElement | null>(null);
  const [isRailOpen, setRailOpen] = useState(() => readFlag(RAIL_KEY) !== '0');
  const showsRail = isWide && isRailOpen;
  // The effects below can call the latest onSheetOpenChange without depending on it. As a
  // dependency, a new function from the parent would run the collapse again and close a sheet
  // opened since.
  const askForSheet = useEffectEvent(onSheetOpenChange);

  const [seenSolves, setSeenSolves] = useState(autoOpenOnSolve);
  // Compared during the render, so React renders again with the open rail before the screen
  // changes. The first count is taken as seen and opens nothing; going from 3 to 4 does. On a
  // narrow screen the count is still noted, so widening it later does not open the rail for an old
  // solve.
  if (autoOpenOnSolve !== seenSolves) {
    setSeenSolves(autoOpenOnSolve);
    if (isWide) setRailOpen(true);
  }
  // It runs when the flag turns true and not on later renders, so the rail can be opened again by
  // hand while the flag stays true. The rail is set without storeFlag, which leaves the choice
  // under RAIL_KEY as it was.
  useEffect(() => {
    if (!autoCollapseOnReady) return;
    setRailOpen(false);
    askForSheet(false);
  }, [autoCollapseOnReady]);

  // Who left the solver filling a wide screen finds it so again.
  const mayRestore = useRef(true);
  // Tried once for each mount, at the first moment the rail shows. If the rail starts closed, the
  // attempt waits until it opens; later openings restore nothing.
  useEffect(() => {
    if (!showsRail || !mayRestore.current) return;
    mayRestore.current = false;
    if (readFlag(FULL_KEY) === '1') askForSheet(true);
  }, [showsRail]);
  const wasSheetOpen = useRef(sheetOpen);
  // The comparison with the last value keeps the mount and a mere change of width from writing. A
  // sheet opened on a narrow screen is noted in the ref but not stored, even if the screen then
  // widens.
  useEffect(() => {
    if (isWide && sheetOpen !== wasSheetOpen.current) storeFlag(FULL_KEY, sheetOpen);
    wasSheetOpen.current = sheetOpen;
  }, [isWide, sheetOpen]);

  const toggleRail = () => {
    // The setter leaves isRailOpen as it is for this render, so both lines negate the same value
    // and the storage agrees with the state.
    setRailOpen(!isRailOpen);
    storeFlag(RAIL_KEY, !isRailOpen);
  };

  // The rail's body and the sheet are never shown together, and they are separate places in the
  // tree: opening the sheet unmounts the one body and mounts another, so React state inside it
  // does not carry over.
  return (
    <div className={isWide ? 'solver-rail surface-chrome' : 'solver-button'} data-open={showsRail} data-no-timer="">
      {isWide ? (
        <div className="solver-head">
          <button type="button" className="solver-title" aria-expanded={isRailOpen} onClick={toggleRail}>
            {!isRailOpen && <Lightbulb className="icon" aria-hidden="true" />}
            {frameTexts.title[language]}
            {!isRailOpen && <ChevronRight className="icon chevron" aria-hidden="true" />}
          </button>
          {isRailOpen && (
            <>
              <div ref={setSlot} className="solver-slot" />
              <IconButton
                label={frameTexts.widen[language]}
                icon={Maximize2}
                aria-haspopup="dialog"
                onClick={() => onSheetOpenChange(true)}
              />
              <IconButton label={frameTexts.collapse[language]} icon={PanelLeftClose} onClick={toggleRail} />
            </>
          )}
        </div>
      ) : (
        <IconButton
          label={frameTexts.title[language]}
          icon={Lightbulb}
          aria-haspopup="dialog"
          aria-expanded={sheetOpen}
          onClick={() => onSheetOpenChange(!sheetOpen)}
        />
      )}
      {showsRail && !sheetOpen && (
        <div className="solver-scroll">
          <LazySolverBody {...body} compact settingsSlot={slot} />
        </div>
      )}
      {sheetOpen && <SolverSheet {...body} canDock={isWide} onClose={() => onSheetOpenChange(false)} />}
    </div>
  );
}
