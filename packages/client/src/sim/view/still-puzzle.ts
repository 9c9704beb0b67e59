/** A puzzle that shows one position and can be looked at from all sides. */
import { attachOrbitTap } from '../gestures/orbit-tap.ts';
import { defaultViewRotation, type ViewRotation } from '../gestures/view-rotation.ts';
import { mirrorFaceColors } from '../render/mirror-layout.ts';
import { mountSimWorld } from '../world/mount-sim-world.ts';
import { loadPuzzleKind, type PuzzleKind } from '../world/puzzle-kinds.ts';

export interface StillPuzzle {
  /** From the usual side again: a picture is there to be compared with the puzzle in the hand. */
  show(scramble: string): void;
  dispose(): void;
}

/** A cube's corners then just stay in view, however it is turned. */
const ZOOM = 1.12;

const NEARLY_FRONT: ViewRotation = { x: 0.2, y: -0.25, z: 0 };
/** Folding panels are flat, so they are seen from the front and from near by; mirror blocks jut out. */
const OWN_VIEWS: Readonly<Partial<Record<PuzzleKind, { zoom: number; rotation?: ViewRotation }>>> = {
  magic: { zoom: 1.35, rotation: NEARLY_FRONT },
  mmagic: { zoom: 1.6, rotation: NEARLY_FRONT },
  mirror: { zoom: 0.9 },
};

/** The function that puts the puzzle on the page. */
export async function loadStillPuzzle(puzzle: PuzzleKind) {
  await loadPuzzleKind(puzzle);
  const { zoom = ZOOM, rotation = defaultViewRotation(puzzle) } = OWN_VIEWS[puzzle] ?? {};
  return (host: HTMLElement, onContextChange: (isUsable: boolean) => void): StillPuzzle => {
    const { world, renderer, dispose } = mountSimWorld({ host, puzzle, pixelRatioCap: 3, onContextChange });
    world.scale = zoom;
    world.resize();
    // Raised stickers hide the dark outline, and a white one there looks like a hole in a light page.
    if (world.layeredCube) world.layeredCube.instancedRenderer.thickness = false;
    if (world.layeredCube?.isMirror) world.layeredCube.instancedRenderer.setFaceColorOverride(mirrorFaceColors());
    const detach = attachOrbitTap({ world, canvas: renderer.domElement });
    return {
      show(scramble) {
        world.cube.showScramble(scramble);
        world.setViewRotation(rotation);
      },
      dispose() {
        detach();
        dispose();
      },
    };
  };
}
