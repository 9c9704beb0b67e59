/** Runs in the page that `sim.ts` opens. */
import { Cube } from '@tavrinel/client/sim/cube/cube.ts';
import { sharedTweener } from '@tavrinel/client/sim/motion/tweener.ts';
import { mountSimWorld } from '@tavrinel/client/sim/world/mount-sim-world.ts';
import { buildModel, loadPuzzleKind, type PuzzleKind } from '@tavrinel/client/sim/world/puzzle-kinds.ts';
import { median, medianOf, timed } from './bench.ts';

/** Moving the layer and handing the scene to the graphics context; the drawing itself is another process's time. */
async function measureFrame(): Promise<number> {
  const host = document.body.appendChild(document.createElement('div'));
  host.style.cssText = 'width: 150px; height: 150px';
  const costs: number[] = [];
  let startMs = 0;
  const { world, dispose } = mountSimWorld({
    host,
    onFrame() {
      startMs = performance.now();
      return sharedTweener.update(1);
    },
    onRendered: () => costs.push(performance.now() - startMs),
  });
  sharedTweener.paused = true;
  world.cube.twister.push("R U M' F");
  while (costs.length < 100) await new Promise(requestAnimationFrame);
  dispose();
  return median(costs);
}

function measureSetup(order: number): Promise<number> {
  const { twister } = new Cube(order);
  const scramble = order === 7 ? "3Rw U' Fw2 L 3Dw' B2 Uw R' 3Fw2 D ".repeat(10) : twister.scrambler();
  return medianOf(11, () => timed(() => twister.setup(scramble)));
}

/** Once only: the first time is the one that is waited for. */
async function measureBuild(kind: PuzzleKind): Promise<number> {
  await loadPuzzleKind(kind);
  return timed(() => buildModel(kind));
}

Object.assign(window, { measureFrame, measureSetup, measureBuild });
