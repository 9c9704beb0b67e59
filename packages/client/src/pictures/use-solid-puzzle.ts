/** The scrambled puzzle in 3D. The engine and its library are fetched only when a picture is wanted that way. */
import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { isNativePuzzleId } from '../catalogue/native-puzzle-aspects.ts';
import type { StillPuzzle } from '../sim/view/still-puzzle.ts';
import type { PuzzleKind } from '../sim/world/puzzle-kinds.ts';

/** The model for each preview key that has one, or for an event that has no key or shares another's. It must read the event's scrambles. */
// biome-ignore format: one family a line
const SOLID_KINDS: Readonly<Partial<Record<string, PuzzleKind>>> = {
  222: 2, 333: 3, 444: 4, 555: 5, 666: 6, 777: 7, sphere: 'sphere', '333mr': 'mirror',
  pyra: 'pyraminx', pyraminx_duo: 'pyraminx_duo',
  skewb: 'skewb', mega: 'megaminx', fto: 'fto', sq1: 'sq1', clock: 'clock',
  redi: 'redi', ivy: 'ivy', gear: 'gear',
  kilominx: 'kilominx', mpyram: 'mpyram', magic: 'magic', mmagic: 'mmagic',
};

/** Nothing for a text that turns the whole puzzle as "Rv": the flat pictures know that, a model would turn one face. */
export function solidKindFor(event: string, scramble: string, previewKey = event): PuzzleKind | undefined {
  if (isNativePuzzleId(event)) return event;
  return /[A-Z]v/.test(scramble) ? undefined : (SOLID_KINDS[event] ?? SOLID_KINDS[previewKey]);
}

/** False while the puzzle can't be shown: without its code, without a graphics context, or with a text that it refuses. */
export function useSolidPuzzle(host: RefObject<HTMLElement | null>, kind: PuzzleKind, scramble: string): boolean {
  const [puzzle, setPuzzle] = useState<StillPuzzle>();
  const [canDraw, setCanDraw] = useState(true);
  const [refused, setRefused] = useState<string>();

  useEffect(() => {
    let mounted: StillPuzzle | undefined;
    let isWanted = true;
    import('../sim/view/still-puzzle.ts')
      .then(({ loadStillPuzzle }) => loadStillPuzzle(kind))
      .then((mount) => {
        if (!isWanted || !host.current) return;
        mounted = mount(host.current, setCanDraw);
        // At once, so that the first frame has the scramble.
        flushSync(() => setPuzzle(mounted));
        setCanDraw(true);
      })
      .catch((error) => {
        console.warn('[sim] 3D preview failed', error);
        if (isWanted) setCanDraw(false);
      });
    return () => {
      isWanted = false;
      setPuzzle(undefined);
      mounted?.dispose();
    };
  }, [host, kind]);

  useLayoutEffect(() => {
    try {
      puzzle?.show(scramble);
    } catch (error) {
      console.warn('[sim] 3D preview failed', error);
      setRefused(scramble);
    }
  }, [puzzle, scramble]);

  return canDraw && refused !== scramble;
}
