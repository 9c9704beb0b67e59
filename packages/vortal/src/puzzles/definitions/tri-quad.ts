/**
 * The TriQuad: four faces turn about the corner of `U`, three about that of `R`, and one face takes part in both.
 * The orientations of the small centres only number their fragments in the picture.
 */
import { definitionFromRows } from './definition-rows.ts';

export const triQuadJSON = definitionFromRows({
  name: 'tri_quad',
  orbits: {
    CORNERS: [5, 3],
    CORNER_U: [1, 4],
    CORNER_R: [1, 3],
    EDGES: [8, 2],
    BIG_CENTERS: [6, 1],
    SMALL_CENTERS: [13, 3],
  },
  moves: {
    U: {
      CORNERS: { permutation: [1, 2, 3, 0, 4] },
      CORNER_U: { orientationDelta: [3] },
      EDGES: { permutation: [1, 2, 3, 0, 4, 5, 6, 7] },
      BIG_CENTERS: { permutation: [1, 2, 3, 0, 4, 5] },
      SMALL_CENTERS: { permutation: [2, 3, 4, 5, 6, 7, 0, 1, 8, 9, 10, 11, 12] },
    },
    R: {
      CORNERS: { permutation: [4, 0, 2, 3, 1], orientationDelta: [2, 2, 0, 0, 2] },
      CORNER_R: { orientationDelta: [2] },
      EDGES: { permutation: [5, 4, 2, 3, 6, 7, 1, 0] },
      BIG_CENTERS: { permutation: [4, 1, 2, 3, 5, 0] },
      SMALL_CENTERS: { permutation: [9, 8, 7, 3, 4, 5, 6, 12, 10, 11, 1, 0, 2] },
    },
  },
});
