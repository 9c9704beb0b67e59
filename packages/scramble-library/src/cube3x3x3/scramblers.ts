/** Random-state scrambles of the 3x3x3, of all its pieces or of some, and the list of all its scramble types. */

import type { LibraryContext } from '../context.ts';
import { drawableCase } from '../pictures/drawable-case.ts';
import { createPictures } from '../pictures/image.ts';
import type { ScramblerCallback } from '../registry.ts';
import { type CasePicture, caseData, chooseCase, type TrainerCase } from '../trainer-cases.ts';
import { getEasyCross, getEasyXCross } from './cross.ts';
import {
  getCOLLImage,
  getOLLImage,
  getPLLImage,
  getTTLLImage,
  getZBLLImage,
  lastLayerScramblers,
} from './last-layer.ts';
import { coll_map, oll_map, pll_map } from './last-layer-cases.ts';
import { ttll_map, zbllCases } from './last-layer-sets.ts';
import { eolsTemplate, getF2LImage, getVLSImage, getWVLSImage, lastSlotScramblers, lsllTemplate } from './last-slot.ts';
import { eols_map, f2l_map, vls_map, wvls_map } from './last-slot-cases.ts';
import {
  anyCorners,
  anyEdges,
  getAnyScramble,
  type PartialState,
  type PartialStateOptions,
  solvedCorners,
  solvedEdges,
} from './partial-state.ts';
import { stepScramblers } from './steps.ts';
import { subsetScramble, subsets } from './subsets.ts';

/**
 * Nothing is held here; the edge and corner scramblers spread this and overwrite one half.
 */
const anyState: PartialState = { ep: anyEdges, eo: anyEdges, cp: anyCorners, co: anyCorners };

/** Every fewest-moves scramble begins and ends with these, so that nobody gains by solving its inverse. */
const fewestMovesFrame = "R' U' F";

/**
 * The place of a name is the number of its piece, which customState writes for a piece that must
 * stay home, so reordering would free the wrong piece.
 */
const edgeNames = ['UR', 'UF', 'UL', 'UB', 'DR', 'DF', 'DL', 'DB', 'RF', 'LF', 'LB', 'RB'];
const cornerNames = ['URF', 'UFL', 'ULB', 'UBR', 'DFR', 'DLF', 'DBL', 'DRB'];
/** What can be left to chance, one flag each: pieces, then orientations. */
const customfilter = ['Perm', 'Ori'].flatMap((kind) => [
  ...edgeNames.map((name) => `${kind}E-${name}`),
  ...cornerNames.map((name) => `${kind}C-${name}`),
]);
const customprobs = customfilter.map(() => 0);

/**
 * Builds the scramblers over one shared random source, then the pictures, then ties each type name
 * to its scrambler. The optional third argument of reg carries option names and values for
 * 333custom, and the outcome of caseData for the trainers.
 */
export function register(context: LibraryContext): void {
  const { random, scrMgr } = context;
  const scramble = (state: PartialState, options?: PartialStateOptions) => getAnyScramble(random, state, options);

  const getRandomScramble = () => scramble(anyState);
  // Nothing may cancel with the frame on either side.
  const getFMCScramble = () =>
    `${fewestMovesFrame} ${scramble(anyState, { firstAxisFilter: 2, lastAxisFilter: 1 })}${fewestMovesFrame}`;
  // Solved corners are an even permutation, so the edges must be one too; the same holds the other
  // way round for the corner scrambles.
  const getEdgeScramble = () => scramble({ ...anyState, cp: solvedCorners, co: 0 });
  const getCornerScramble = () => scramble({ ...anyState, ep: solvedEdges, eo: 0 });
  // The flags come in the argument that carries the case number for the trainers. Without a list
  // of them everything is free.
  const getCustomScramble: ScramblerCallback = (_type, _length, flags, neut) => {
    const state = customState(Array.isArray(flags) ? flags : customfilter.map(() => 1));
    // The two turns cancel, so the cube stays solved while the text is not empty.
    return state ? scramble(state, { neut }) : "U' U ";
  };
  const getEasyCrossScramble: ScramblerCallback = (_type, length, _state, neut) =>
    scramble(getEasyCross(random, length ?? 0), { neut });
  const getEasyXCrossScramble: ScramblerCallback = (_type, length, _state, neut) =>
    scramble(getEasyXCross(random, length ?? 0), { neut });

  const steps = stepScramblers(random);
  const slot = lastSlotScramblers(context);
  const layer = lastLayerScramblers(context);
  const { llImage, face3Image } = createPictures(context.properties);
  // The number of letters decides the drawing: 27 are three faces of nine stickers, while the 21
  // of a last layer are its top and four side rows.
  const drawable = (picture: (index: number) => CasePicture) =>
    drawableCase(picture, ([letters, arrows]) =>
      letters.length === 27 ? face3Image(letters) : llImage.drawImage(letters, arrows),
    );
  /** Asked for no case, a picture of the last slot shows one drawn by weight. */
  const slotData = <Case extends TrainerCase>(cases: readonly Case[], picture: (row: Case) => CasePicture) =>
    caseData(
      cases,
      drawable((index) => picture(chooseCase(scrMgr, cases, index))),
    );
  const pairData = slotData(f2l_map, (row) => getF2LImage(lsllTemplate, row));
  const orientedPairData = slotData(eols_map, (row) => getF2LImage(eolsTemplate, row));
  // G marks a sticker that says nothing, which suits cll and cmll, where the edges are not
  // oriented. D is the colour of the top, for coll, where they are.
  const cornerData = (edgeLetter: string) =>
    caseData(
      coll_map,
      drawable((index) => getCOLLImage(edgeLetter, index)),
    );

  const { reg } = scrMgr;
  reg('333', getRandomScramble);
  reg('333fm', getFMCScramble);
  reg('edges', getEdgeScramble);
  reg('corners', getCornerScramble);
  reg('333custom', getCustomScramble, [customfilter, customprobs]);
  reg('ll', steps.getLLScramble);
  reg('lsll2', slot.getLSLLScramble, pairData);
  reg('f2l', steps.getF2LScramble);
  reg('zbll', layer.getZBLLScramble, caseData(zbllCases, drawable(getZBLLImage)));
  reg('zzll', steps.getZZLLScramble);
  reg('zbls', slot.getLSLLScramble, pairData);
  reg('ttll', layer.getTTLLScramble, caseData(ttll_map, drawable(getTTLLImage)));
  reg('eols', slot.getEOLSScramble, orientedPairData);
  reg('wvls', slot.getWVLSScramble, slotData(wvls_map, getWVLSImage));
  reg('vls', slot.getVLSScramble, slotData(vls_map, getVLSImage));
  reg('lse', steps.getLSEScramble);
  reg('cmll', layer.getCMLLScramble, cornerData('G'));
  reg('cll', layer.getCLLScramble, cornerData('G'));
  reg('coll', layer.getCOLLScramble, cornerData('D'));
  reg('ell', steps.getELLScramble);
  reg('pll', layer.getPLLScramble, caseData(pll_map, drawable(getPLLImage)));
  reg('oll', layer.getOLLScramble, caseData(oll_map, drawable(getOLLImage)));
  reg('2gll', steps.get2GLLScramble);
  reg('sbrx', steps.getSBRouxScramble);
  // Registering builds no solver; subsetScramble does so at the first scramble of each move set
  // and keeps it.
  for (const [type, moves] of Object.entries(subsets)) reg(type, () => subsetScramble(random, moves));
  reg('mt3qb', steps.getMehta3QBScramble);
  reg('mteole', steps.getMehtaEOLEScramble);
  reg('mttdr', steps.getMehtaTDRScramble);
  reg('mt6cp', steps.getMehta6CPScramble);
  reg('mtl5ep', steps.getMehtaL5EPScramble);
  reg('mtcdrll', steps.getMehtaCDRLLScramble);
  reg('easyc', getEasyCrossScramble);
  reg('easyxc', getEasyXCrossScramble);
  reg('eoline', steps.getEOLineScramble);
  reg('eocross', steps.getEOCrossScramble);
}

/** The state that these flags leave to chance; nothing when only the solved cube fits. */
function customState(flags: readonly number[]): PartialState | undefined {
  // A raised flag gives -1, free; otherwise the place gets its solved value. With only the second
  // flag raised, ep is [0, -1, 2, ...]. Flags missing from a short list count as not raised.
  const mask = (first: number, length: number, given: (place: number) => number) =>
    Array.from({ length }, (_, place) => (flags[first + place] ? -1 : given(place)));
  const home = (place: number) => place;
  // The offsets follow customfilter: 12 edges and 8 corners, then their orientations from 20 and
  // from 32.
  const state = { ep: mask(0, 12, home), cp: mask(12, 8, home), eo: mask(20, 12, () => 0), co: mask(32, 8, () => 0) };
  const free = (list: readonly number[]) => list.filter((entry) => entry < 0).length;
  const [edges, corners] = [free(state.ep), free(state.cp)];
  // A lone swap is an odd permutation, which the cube cannot show. So movement takes three free
  // edges, three free corners, or two of each swapped together: 2 + 2 is above 3, 2 + 1 is not.
  const canMove = edges > 2 || corners > 2 || edges + corners > 3;
  // Flips must add up to a multiple of two and twists to a multiple of three, so a single free
  // orientation is forced to its solved value.
  return canMove || free(state.eo) > 1 || free(state.co) > 1 ? state : undefined;
}
