/** Trainers of the last slot: a case places its edge and its corner, chance most of the last layer. */

import type { LibraryContext } from '../context.ts';
import type { ScramblerCallback } from '../registry.ts';
import { type CasePicture, chooseCase } from '../trainer-cases.ts';
import { eols_map, f2l_map, type InsertionCase, type PairCase, vls_map, wvls_map } from './last-slot-cases.ts';
import { aufsuff, getAnyScramble } from './partial-state.ts';

const [slotEdge, slotCorner] = [8, 4];
const openSlot = { ep: 0xba9f7654ffff, eo: 0xf0000ffff, cp: 0x765fffff, co: 0xfffff };
/** The slot's edge at UF, its corner at UFL with a twist of 2. */
const readyPair = { ep: 0xba9f7654ff8f, cp: 0x765fff4f, co: 0xf0020 };

/** The mask with a value at a place that it left to chance. */
const fixed = (mask: number, place: number, value: number) => mask - (15 - value) * 16 ** place;

const pairState = ({ edgeAt, flip, cornerAt, twist }: PairCase) => ({
  ep: fixed(openSlot.ep, edgeAt, slotEdge),
  eo: fixed(openSlot.eo, edgeAt, flip),
  cp: fixed(openSlot.cp, cornerAt, slotCorner),
  co: fixed(openSlot.co, cornerAt, twist),
});

export function lastSlotScramblers({ random, scrMgr }: LibraryContext) {
  return {
    getLSLLScramble: (_type, _length, chosen, neut) =>
      getAnyScramble(random, pairState(chooseCase(scrMgr, f2l_map, chosen)), { neut, rndapp: aufsuff }),
    getEOLSScramble(_type, _length, chosen, neut) {
      const state = { ...pairState(chooseCase(scrMgr, eols_map, chosen)), eo: 0 };
      return getAnyScramble(random, state, { neut, rndapp: aufsuff });
    },
    getWVLSScramble(_type, _length, chosen, neut) {
      const { co } = chooseCase(scrMgr, wvls_map, chosen);
      return getAnyScramble(random, { ...readyPair, eo: 0, co: readyPair.co + co }, { neut });
    },
    getVLSScramble(_type, _length, chosen, neut) {
      const { eo, co } = chooseCase(scrMgr, vls_map, chosen);
      const state = { ...readyPair, eo: 0xf00000000 + eo, co: readyPair.co + co };
      return getAnyScramble(random, state, { neut, rndapp: [aufsuff[3]!] });
    },
  } satisfies Record<string, ScramblerCallback>;
}

/** Pictures of the faces U, R and F without the pair. */
export const lsllTemplate = 'GGGGDGGGGGGGGRRGRRGGGBBGBBG';
export const eolsTemplate = 'GDGDDDGDGGGGGRRGRRGGGBBDBBG';

const hidden = -1;
/** Where such a picture shows the stickers of each place. */
const edgeStickers: Record<number, number[]> = { 0: [5, 10], 1: [7, 19], 2: [3, hidden], 3: [1, hidden], 8: [23, 12] };
const cornerStickers: Record<number, number[]> = { 0: [8, 20, 9], 4: [hidden, 15, 26] };

export function getF2LImage(template: string, { name, edgeAt, flip, cornerAt, twist }: PairCase): CasePicture {
  const letters = [...template].map((letter, place) => {
    const [ofEdge, ofCorner] = [edgeStickers[edgeAt]!.indexOf(place), cornerStickers[cornerAt]!.indexOf(place)];
    if (ofEdge >= 0) return 'BR'[flip ^ ofEdge];
    return ofCorner >= 0 ? 'URB'[(twist + ofCorner) % 3] : letter;
  });
  return [letters.join(''), undefined, name];
}

/** The stickers of three places on top, all but the one beside the pair, each coloured by its orientation. */
const fill = (code: number, looks: readonly string[]) =>
  [0, 2, 3].map((place) => looks[(code >> (4 * place)) & 15]).join('');

/** Digits stand for the corners' stickers, small letters for the edges'. */
function insertionPicture(template: string, { name, eo, co }: InsertionCase): CasePicture {
  const stickers = `${fill(co, ['DGG', 'GDG', 'GGD'])} ${fill(eo, ['DG', 'GD'])}`;
  return [template.replace(/[0-9a-f]/g, (digit) => stickers[Number.parseInt(digit, 16)]!), undefined, name];
}

export const getWVLSImage = (row: InsertionCase) => insertionPicture('3D6DDDBB0RR21G87G54GU', row);
export const getVLSImage = (row: InsertionCase) => insertionPicture('6a0eDR3cR4dUFF21b87f5', row);
