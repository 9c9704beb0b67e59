/** A puzzle that shows one position and can be looked at from all sides. */
import { attachOrbitTap } from '../gestures/orbit-tap.ts';
import { defaultViewRotation } from '../gestures/view-rotation.ts';
import { mountSimWorld } from '../world/mount-sim-world.ts';
import { loadPuzzleKind, type PuzzleKind } from '../world/puzzle-kinds.ts';

export interface StillPuzzle {
  /** From the usual side again: a picture is there to be compared with the puzzle in the hand. */
  show(scramble: string): void;
  dispose(): void;
}

/** A cube's corners then just stay in view, however it is turned. */
const ZOOM = 1.12;

/** The function that puts the puzzle on the page; nothing for a kind without a model. */
export async function loadStillPuzzle(puzzle: PuzzleKind) {
  if (!(await loadPuzzleKind(puzzle))) return undefined;
  return (host: HTMLElement, onContextChange: (isUsable: boolean) => void): StillPuzzle => {
    const { world, renderer, dispose } = mountSimWorld({ host, puzzle, pixelRatioCap: 3, onContextChange });
    world.scale = ZOOM;
    world.resize();
    const detach = attachOrbitTap({ world, canvas: renderer.domElement });
    return {
      show(scramble) {
        world.cube.showScramble(scramble);
        world.setViewRotation(defaultViewRotation(puzzle));
      },
      dispose() {
        detach();
        dispose();
      },
    };
  };
}
