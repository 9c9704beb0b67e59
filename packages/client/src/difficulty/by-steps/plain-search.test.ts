/** Drawn scrambles, turned on other models of their puzzles and solved there without any table. */
import { puzzles } from '@tavrinel/vortal/puzzles/catalogue.ts';
import { expect, test } from 'vitest';
import { generateBySteps } from './non222-steps.ts';

/** For each plain letter, where every place gets its sticker from. */
type Turns = Record<string, number[]>;

const turn = (state: number[], sources: number[]) => sources.map((source) => state[source]!);

function cycling(size: number, cycles: number[][]): number[] {
  const sources = [...Array(size).keys()];
  for (const cycle of cycles) for (const [k, place] of cycle.entries()) sources[place] = cycle.at(k - 1)!;
  return sources;
}

/** Three stickers a piece; those of the skewb's centres are alike. */
async function picturedTurns(id: 'pyraminx' | 'skewb'): Promise<Turns> {
  const kpuzzle = await puzzles[id].kpuzzle();
  const turnOf = (letter: string) => {
    const sources: number[] = [];
    for (const { orbitName, numOrientations } of kpuzzle.definition.orbits) {
      const { permutation, orientationDelta } = kpuzzle.algToTransformation(letter).transformationData[orbitName]!;
      const sides = id === 'skewb' && orbitName === 'CENTERS' ? 1 : numOrientations;
      const base = sources.length;
      for (const [place, from] of [...permutation].entries())
        for (let side = 0; side < sides; side++)
          sources.push(base + from * sides + ((side + orientationDelta[place]!) % sides));
    }
    return sources;
  };
  return Object.fromEntries([...'RULB'].map((letter) => [letter, turnOf(letter)]));
}

/** Clockwise round the corners UBR, UFL, DFR and DBL; three more places show each corner's twist. */
const ivyTurns: Turns = Object.fromEntries(
  Object.entries({ R: 'UBR', L: 'UFL', D: 'DFR', B: 'DBL' }).map(([letter, faces], corner) => [
    letter,
    cycling(18, [[...faces].map((face) => 'URFDLB'.indexOf(face)), [6, 7, 8].map((place) => place + 3 * corner)]),
  ]),
);

/** Every state within four moves, and its distance. */
function statesAround(start: number[], turns: Turns): Map<string, number> {
  const moves = Object.values(turns).flatMap((sources) => [sources, turn(sources, sources)]);
  const found = new Map([[String(start), 0]]);
  for (let depth = 1, layer = [start]; depth <= 4; depth++) {
    const next = layer.flatMap((state) => moves.map((move) => turn(state, move)));
    layer = next.filter((state) => !found.has(String(state)) && found.set(String(state), depth));
  }
  return found;
}

test.each([
  ['pyra', 'cube', () => picturedTurns('pyraminx')],
  ['skewb', 'htm', () => picturedTurns('skewb')],
  ['ivy', 'htm', () => ivyTurns],
])('a %s scramble of eight steps has no shorter solution', async (event, metric, model) => {
  const turns = await model();
  const solved = [...turns.R!.keys()];
  const nearSolved = statesAround(solved, turns);
  for (const share of [0.1, 0.3, 0.5, 0.7, 0.9]) {
    const letters = generateBySteps({ event, metric, lo: 8, hi: 8 }, () => share).replace(/(.)'/g, '$1$1');
    const state = letters.match(/[A-Z]/g)!.reduce((now, letter) => turn(now, turns[letter]!), solved);
    const ways = [...statesAround(state, turns)].map(([key, depth]) => depth + (nearSolved.get(key) ?? Infinity));
    expect(Math.min(...ways)).toBe(8);
  }
});
