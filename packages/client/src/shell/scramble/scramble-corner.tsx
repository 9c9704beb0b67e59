/** The picture of the scrambled puzzle, at the foot of the timing surface. */
import { prefixRotation, valueForEventKind } from '../../catalogue/color-neutral.ts';
import { scramblePreviewAspect } from '../../pictures/preview-grid.ts';
import { ScramblePreview } from '../../pictures/scramble-preview.tsx';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import type { TimingSurfaceProps } from '../../timer/surface/timing-surface.tsx';
import { useApp, useCopy, useRoot } from '../core/app-context.ts';
import { Boundary, usePlace } from '../core/places.tsx';
import { activeEvent, settingsOf } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';

const scrambleOf = (state: RootState): string => currentScrambleSlot(state.scrambleHistory)?.scramble ?? '';

/** What the surface needs for its corner: nothing while there is no scramble to solve, or no picture is wanted. */
export function useScrambleCorner(): Pick<TimingSurfaceProps, 'cornerSlot' | 'cornerAspect'> {
  const { queue } = useApp();
  const cornerAspect = useRoot((state) => {
    const { showCubePreview, prefer3D } = settingsOf(state);
    const isShown = showCubePreview && queue.canStartTimer && scrambleOf(state) !== '';
    return isShown ? scramblePreviewAspect(activeEvent(state), scrambleOf(state), prefer3D ? '3D' : '2D') : undefined;
  });
  const instead = usePlace('corner');
  if (instead) return { cornerSlot: instead };
  return cornerAspect === undefined ? {} : { cornerSlot: picture, cornerAspect };
}

/** Made once, and so not drawn again with the surface, which follows every press. */
const picture = (
  <Boundary>
    <ScrambleCorner />
  </Boundary>
);

function ScrambleCorner() {
  const copy = useCopy();
  const scramble = useRoot(scrambleOf);
  const { event, preScr, preScrT, prefer3D } = useRoot(settingsOf);
  return (
    <ScramblePreview
      event={event}
      scramble={prefixRotation(scramble, valueForEventKind(event, preScr, preScrT))}
      visualization={prefer3D ? '3D' : '2D'}
      ariaLabel={copy.cubeState}
      fill
    />
  );
}
