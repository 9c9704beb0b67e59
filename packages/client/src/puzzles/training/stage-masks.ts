/**
 * Whether a cube has reached a stage of a method, whatever colours it was started on.
 *
 * In a mask all facelets under one character must show one colour, any colour; "-" asks nothing. The small letters
 * pair a side's two top corners without tying them to its centre.
 */
import type { FaceletString } from '../cube/facelet-cube.ts';
import { ORIENTATION_PERMUTATIONS } from './orientations.ts';

/** `axes`: in how many ways the cube must be held to find the stage anywhere; 6 where a turn about U and D is none. */
// biome-ignore format: the masks stand below each other
export const STAGE_MASKS = Object.freeze({
  cross:  { mask: '----U--------R--R-----F--F--D-DDD-D-----L--L-----B--B-', axes: 6 },
  f2l:    { mask: '----U-------RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB', axes: 6 },
  oll:    { mask: 'UUUUUUUUU---RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB', axes: 6 },
  ocll:   { mask: 'U-U-U-U-U---RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB', axes: 6 },
  eoll:   { mask: '-U-UUU-U----RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB', axes: 6 },
  cpll:   { mask: 'UUUUUUUUUr-rRRRRRRf-fFFFFFFDDDDDDDDDl-lLLLLLLb-bBBBBBB', axes: 6 },
  cll:    { mask: 'U-U-U-U-Ur-rRRRRRRf-fFFFFFFDDDDDDDDDl-lLLLLLLb-bBBBBBB', axes: 6 },
  fb:     { mask: '---------------------F--F--D--D--D-----LLLLLL-----B--B', axes: 24 },
  sb:     { mask: '------------RRRRRR---F-FF-FD-DD-DD-D---LLLLLL---B-BB-B', axes: 24 },
  cmll:   { mask: 'U-U---U-Ur-rRRRRRRf-fF-FF-FD-DD-DD-Dl-lLLLLLLb-bB-BB-B', axes: 24 },
  solved: { mask: 'UUUUUUUUURRRRRRRRRFFFFFFFFFDDDDDDDDDLLLLLLLLLBBBBBBBBB', axes: 6 },
} as const);

export type MaskedStage = keyof typeof STAGE_MASKS;

type FaceletGroups = readonly (readonly number[])[];

function stageMaskGroups(mask: string): FaceletGroups {
  const marks = [...new Set(mask.replaceAll('-', ''))];
  const groups = marks.map((mark) => [...mask].flatMap((other, facelet) => (other === mark ? [facelet] : [])));
  return groups.filter((group) => group.length > 1);
}

const STAGE_MASK_GROUPS = Object.fromEntries(
  Object.entries(STAGE_MASKS).map(([stage, { mask }]) => [stage, stageMaskGroups(mask)]),
) as Readonly<Record<MaskedStage, FaceletGroups>>;

const holdsWhenSeen = (stage: MaskedStage, facelets: FaceletString, seen: readonly number[]): boolean =>
  facelets.length === 54 &&
  STAGE_MASK_GROUPS[stage].every((group) => {
    const color = facelets[seen[group[0]!]!];
    return group.every((facelet) => facelets[seen[facelet]!] === color);
  });

/** On the cube as it is held. */
export const isStageSolved = (stage: MaskedStage, facelets: FaceletString): boolean =>
  holdsWhenSeen(stage, facelets, ORIENTATION_PERMUTATIONS[0]!);

/** Anywhere on the cube. */
export const matchesStageMask = (stage: MaskedStage, facelets: FaceletString): boolean =>
  ORIENTATION_PERMUTATIONS.slice(0, STAGE_MASKS[stage].axes).some((seen) => holdsWhenSeen(stage, facelets, seen));
