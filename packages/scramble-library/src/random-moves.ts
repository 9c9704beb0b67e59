/** Scrambles that are plain random moves, relays of several puzzles, or a random state with extra moves. */

import type { LibraryContext } from './context.ts';
import {
  cubeSuffixes,
  type EdgeDrill,
  edgeDrills,
  edgeTriggers,
  moveGroups,
  scrambleTemplates,
} from './random-move-tables.ts';

export function register({ random, scrMgr }: LibraryContext): void {
  const { rn, rndEl } = random;
  const { mega, formatScramble, reg } = scrMgr;

  for (const [key, [groups, suffixes]] of Object.entries(moveGroups)) {
    reg(key, (_type, length) => mega(groups, suffixes, length));
  }
  for (const [key, template] of Object.entries(scrambleTemplates)) {
    reg(key, (_type, length) =>
      formatScramble(template.replaceAll('%l', String(length)).replaceAll('%c', JSON.stringify(cubeSuffixes))),
    );
  }
  for (const [key, drill] of Object.entries(edgeDrills)) reg(key, (_type, length) => edge(drill, length));
  reg('cubennn', (_type, size) => cubeNNN(size));

  function cubeNNN(size = 0): string {
    return size <= 1 ? 'N/A' : mega(layersOf(size), cubeSuffixes, 10 * size);
  }

  /** Random slices between which a trigger brings other edges in; at the end all slices and layers are back. */
  function edge({ start, ends, slices }: EdgeDrill, passes = 0): string {
    const faces = ['U', 'D'];
    const sliceTurns = slices.map(() => 0);
    const faceTurns = [0, 0];
    let text = start;
    for (let pass = 0; pass < passes; pass++) {
      let turned = false;
      while (!turned) {
        slices.forEach((slice, i) => {
          const turns = rn(4);
          if (turns === 0) return;
          turned = true;
          sliceTurns[i]! += turns;
          text += ` ${slice}${cubeSuffixes[turns - 1]}`;
        });
      }
      const [before, after] = edgeTriggers[rn(edgeTriggers.length)]!;
      const face = rn(2);
      const turn = rn(3);
      text += ` ${before} ${faces[face]}${cubeSuffixes[turn]} ${after}`;
      faceTurns[face]! += turn + 1;
    }
    const back = (layer: string, turns: number) => {
      if (turns % 4 !== 0) text += ` ${layer}${cubeSuffixes[3 - (turns % 4)]}`;
    };
    slices.forEach((slice, i) => {
      back(slice, sliceTurns[i]!);
    });
    faces.forEach((face, i) => {
      back(face, faceTurns[i]!);
    });
    return `${text} ${rndEl(ends)}`;
  }
}

/** The layers of each axis but one: U, D, u, d, 3u, 3d… */
function layersOf(size: number): string[][] {
  return ['UD', 'RL', 'FB'].map((axis) =>
    Array.from({ length: size - 1 }, (_, i) => {
      const face = axis[i % 2]!;
      const depth = Math.floor(i / 2) + 1;
      if (depth === 1) return face;
      return (depth > 2 ? depth : '') + face.toLowerCase();
    }),
  );
}
