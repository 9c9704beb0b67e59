/** The 3D side of the player: a world that a drag turns, with a small view from behind in its corner. Loaded late. */
import { invertAlgText } from '../../../puzzles/notation/invert-alg-text.ts';
import { SIZE } from '../../../sim/define.ts';
import { attachOrbitTap } from '../../../sim/gestures/orbit-tap.ts';
import { mergeStickeringMaskFns, type StickeringMaskFn } from '../../../sim/masks/facelet-codes.ts';
import { resolveStageMaskFn } from '../../../sim/masks/stage-masks.ts';
import { stickeringMaskFn } from '../../../sim/masks/stickerings.ts';
import { mirrorFaceColors } from '../../../sim/render/mirror-layout.ts';
import { type BackView, createBackView } from '../../../sim/world/back-view.ts';
import { mountSimWorld } from '../../../sim/world/mount-sim-world.ts';
import { loadPuzzleKind, type PuzzleKind } from '../../../sim/world/puzzle-kinds.ts';
import type { SimWorld } from '../../../sim/world/sim-world.ts';
import type { PlayedPuzzle } from './move-playback.ts';
import { seeThrough } from './see-through.ts';

/** Plain data, so that two can be compared by their text. */
export interface PuzzleLook {
  order: PuzzleKind;
  mirror: boolean;
  backView: boolean;
  /** The moves lead up to the scramble's state, not away from it. */
  anchorAtEnd: boolean;
  transparent: boolean;
  /**
   * A mask with an empty name is left out when painting.
   */
  masks: readonly { name: string; orientation?: string }[];
}

export interface ReconStage extends PlayedPuzzle {
  dispose(): void;
}

/**
 * The scale of the world when the far stickers float outside the body and need space around it.
 */
const ROOM_FOR_FAR_STICKERS = 0.83;

/**
 * `mirror` goes before the order: order 2 gives 'mirror2', and any other order gives 'mirror'.
 */
const kindOf = ({ order, mirror }: PuzzleLook): PuzzleKind => (mirror ? (order === 2 ? 'mirror2' : 'mirror') : order);

export const preparePuzzle = (look: PuzzleLook): Promise<unknown> => loadPuzzleKind(kindOf(look));

function paint({ layeredCube: cube }: SimWorld, look: PuzzleLook, override: StickeringMaskFn | undefined): void {
  // Masks and face colours exist for layered cubes only; other puzzles keep their own look.
  if (!cube) return;
  // Each name is looked up among the stickerings first, then among the stage masks. An override
  // takes the place of them all.
  const maskFns = look.masks
    .filter(({ name }) => name)
    .map(
      ({ name, orientation }) =>
        stickeringMaskFn(cube.order, name, orientation) ?? resolveStageMaskFn(cube.order, name, orientation),
    );
  cube.instancedRenderer.setStickering(override ?? mergeStickeringMaskFns(maskFns));
  cube.instancedRenderer.setFaceColorOverride(look.mirror ? mirrorFaceColors() : undefined);
}

function addBackView(host: HTMLElement, redraw: () => void): { view: BackView; remove(): void } {
  const view = createBackView(SIZE, 120);
  const box = host.appendChild(document.createElement('div'));
  box.className = 'recon-player-back';
  box.append(view.domElement);
  const sizes = new ResizeObserver(() => {
    // Three tenths of the host's shorter side, held between 72 and 132 pixels: 300 gives 90, 200
    // gives 72 instead of 60, and 500 gives 132 instead of 150.
    const side = Math.round(Math.min(132, Math.max(72, 0.3 * Math.min(host.clientWidth, host.clientHeight))));
    box.style.width = box.style.height = `${side}px`;
    view.setSize(side);
    redraw();
  });
  sizes.observe(host);
  return {
    view,
    remove() {
      // The observer goes first, so that no change of size reaches a disposed view.
      sizes.disconnect();
      view.dispose();
      box.remove();
    },
  };
}

/** `preparePuzzle` comes first. */
export function mountReconStage(host: HTMLElement, look: PuzzleLook, override?: StickeringMaskFn): ReconStage {
  const puzzle = kindOf(look);
  const { world, renderer, invalidate, dispose } = mountSimWorld({
    host,
    puzzle,
    interactive: true,
    faceHints: true,
    pixelRatioCap: Number.MAX_VALUE,
    // `back` gets its value only after this call has returned, so the first drawing must not
    // happen inside it.
    onRendered: (drawn) => back?.view.render(drawn),
  });
  const back = look.backView ? addBackView(host, invalidate) : undefined;
  paint(world, look, override);
  // The far stickers show through the body, or float behind it.
  const makeSolid = look.transparent ? seeThrough(world.cube) : undefined;
  if (world.layeredCube && !look.transparent) {
    world.layeredCube.instancedRenderer.hint = true;
    world.scale = ROOM_FOR_FAR_STICKERS;
    world.resize();
  }
  const detach = attachOrbitTap({ world, canvas: renderer.domElement, preventContextMenu: false });
  // The Square-1's moves are not words between blanks.
  const isPlayable = puzzle !== 'sq1';

  return {
    applyPrefix(scramble, moves, count) {
      // On false the playback leaves its step where it was.
      if (!isPlayable) return false;
      // With moves R U and the anchor at the end, the start is the scramble and then U' R'. Both
      // moves done cancel that and leave the scramble's own state.
      const start = look.anchorAtEnd ? [scramble, invertAlgText(moves.join(' '))] : [scramble];
      // The whole sequence is given anew, so a jump back needs no undoing. The trim covers an
      // empty scramble.
      world.cube.twister.setup([...start, ...moves.slice(0, count)].join(' ').trim());
      invalidate();
      return true;
    },
    pushMove(move) {
      // A refusal makes the playback's tick stop playing.
      if (isPlayable) world.cube.twister.push(move);
      return isPlayable;
    },
    dispose() {
      // What hangs on the world is released before the world itself. `makeSolid` must run too, or
      // other cubes would stay see-through.
      detach();
      back?.remove();
      makeSolid?.();
      dispose();
    },
  };
}
