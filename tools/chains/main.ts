/** Writes the stabiliser chains that the search worker stores: `node tools/run.mjs tools/chains/main.ts [puzzle]`. */
import { writeFileSync } from 'node:fs';
import type { KPuzzle } from '@tavrinel/vortal/model/kpuzzle.ts';
import { type ChainPlan, plans } from './plans.ts';
import { shortWords, type Turn, type Word, wholeGroup } from './short-words.ts';

/** A point is a piece with one of its twists. */
function pointsOf({ definition }: KPuzzle) {
  // A piece's twists stand side by side with twist 0 first, so with three twists index 7 is piece
  // 2, twist 1. Adding a twist to a piece's first point, or taking it away, relies on this order.
  return definition.orbits.flatMap(({ orbitName, numPieces, numOrientations }) =>
    Array.from({ length: numPieces * numOrientations }, (_, i) => ({
      orbitName,
      piece: Math.floor(i / numOrientations),
      twist: i % numOrientations,
      numOrientations,
    })),
  );
}

function chainText(kpuzzle: KPuzzle, { turns, kinds, stages, given = {} }: ChainPlan): string {
  const points = pointsOf(kpuzzle);
  const pointOf = (orbit: string, piece: number) =>
    points.findIndex((point) => point.orbitName === orbit && point.piece === piece);
  // Each face gives one word for every power short of the identity: a turn of order 5 gives
  // amounts 1 to 4. A power counts as a single turn when lengths are compared.
  const moves = turns.split(' ').flatMap((face) => {
    const once = kpuzzle.moveToTransformation(face);
    const order = once.repetitionOrder();
    return Array.from({ length: order - 1 }, (_, i): Word => {
      const { transformationData } = once.selfMultiply(i + 1);
      // The permutation is read as place to piece, so indexOf finds where the piece goes, and the
      // twist is added at that new place. Images are bytes, so a puzzle may have at most 256
      // points.
      const images = Uint8Array.from(points, ({ orbitName, piece, twist, numOrientations }) => {
        const { permutation, orientationDelta } = transformationData[orbitName]!;
        const place = permutation.indexOf(piece);
        return pointOf(orbitName, place) + ((twist + orientationDelta[place]!) % numOrientations);
      });
      return { turns: [{ face, amount: i + 1, order }], images };
    });
  });

  // Algs stay short while many turns are free: take the piece that blocks the fewest, beside those placed first.
  const base: number[] = [];
  const firstBlocked = (move: Word) => base.findIndex((point) => move.images[point] !== point);
  // A move that still leaves all placed points alone costs 1000 if this point would block it; one
  // already blocked costs only the level that blocks it first.
  const costOf = (point: number) =>
    moves
      .filter((move) => move.images[point] !== point)
      .reduce((sum, move) => sum + (firstBlocked(move) < 0 ? 1000 : firstBlocked(move)), 0);
  // Adds one point to the base and returns its level. The first call for a kind takes the piece
  // that the plan names, later calls the cheapest piece still open.
  function place(kind: string): number {
    const first = pointOf(...kinds[kind]!);
    const reached = new Set([first]);
    // The set grows while it is walked, so this ends only when no move leads to a new point.
    for (const point of reached) for (const move of moves) reached.add(move.images[point]!);
    const open = [...new Set([...reached].map((point) => point - points[point]!.twist))].filter(
      (point) => !base.includes(point),
    );
    return base.push(base.includes(first) ? open.sort((a, b) => costOf(a) - costOf(b))[0]! : first) - 1;
  }

  // "BBBAC360" becomes five levels and the size 360. Placing fills the base from left to right, so
  // it must be finished before the search; stages with given algs are placed too, because later
  // words must keep their pieces still.
  const planned = stages.split(/\s+/).map((stage) => ({
    levels: [...stage.replace(/\d+/, '')].map(place),
    size: Number(stage.replace(/\D+/, '')),
  }));
  const table = shortWords(moves, base);
  const blocks = planned.map(({ levels, size }, stage) => {
    const found = levels.flatMap((level) => table[level]!);
    // One level already holds a word for each place, but several levels together need all
    // products. The identity has no turns and is left out, hence size - 1 below.
    const words = (levels.length > 1 ? wholeGroup(found) : found).filter((word) => word.turns.length > 0);
    const algs =
      given[stage]?.split(/,\s+/) ??
      words.sort((a, b) => a.turns.length - b.turns.length).map((word) => word.turns.map(nameOf).join(' '));
    if (algs.length !== size - 1) throw new Error(`stage ${stage} has ${algs.length + 1} members, not ${size}`);
    return algs.map((alg) => `Alg ${alg}`).join('\n');
  });
  return `${[`SubgroupSizes ${planned.map(({ size }) => size).join(' ')}`, ...blocks].join('\n\n')}\n`;
}

function nameOf({ face, amount, order }: Turn): string {
  // Past half the order the turn is written backwards: amount 3 of order 5 becomes 2', while 2 of
  // order 4 stays 2.
  const isBack = 2 * amount > order;
  const steps = isBack ? order - amount : amount;
  return `${face}${steps > 1 ? steps : ''}${isBack ? "'" : ''}`;
}

const wanted = process.argv.slice(3);
for (const [name, plan] of Object.entries(plans)) {
  if (wanted.length > 0 && !wanted.includes(name)) continue;
  writeFileSync(`packages/vortal/src/search/chains/texts/${name}.txt`, chainText(await plan.model(), plan));
}
