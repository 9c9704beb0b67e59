/** Which notation a puzzle has: its description narrows the choice, and its slices, once they are known, decide. */
import type { CutSolid } from './cut-solid.ts';
import { FaceNameSwizzler } from './face-name-swizzler.ts';
import { FaceRenamingMapper, IdentityMapper, type NotationMapper } from './notation-mapper.ts';
import type { PuzzleBaseShape, PuzzleDescription } from './puzzle-description.ts';
import {
  FTOMapper,
  MegaminxMapper,
  NxNxNCubeMapper,
  PyraminxMapper,
  SkewbMapper,
  TetraminxMapper,
} from './puzzle-mappers.ts';
import { epsilon } from './quat.ts';

/**
 * The empty marker asks for no special notation, and resolveMapper then hands back the mapper it
 * was given. PyraminxOrTetraminxMapper stands for two mappers at once, because the marker is
 * chosen before the planes that tell them apart are looked at.
 */
export type MapperMarker =
  '' | 'NxNxNCubeMapper' | 'SkewbMapper' | 'PyraminxOrTetraminxMapper' | 'FTOMapper' | 'MegaminxMapper';

/** What players call the faces, in face order. */
const externalFaceNames: Partial<Record<PuzzleBaseShape, readonly string[]>> = {
  o: ['F', 'D', 'L', 'BL', 'R', 'U', 'BR', 'B'],
  d: ['U', 'F', 'L', 'BL', 'BR', 'R', 'FR', 'FL', 'DL', 'B', 'DR', 'D'],
};

/**
 * Compared by index with the planes of the first axis, so the order matters here as well as the
 * values.
 */
const pyraminxCuts = [0.333333333333333, 1.66666666666667];

/**
 * Renaming needs both a face cut and an entry in externalFaceNames; if either is lacking, names is
 * false or undefined and moves pass through unchanged.
 */
export function initialMapper({ shape, cuts }: PuzzleDescription, swizzler: FaceNameSwizzler): NotationMapper {
  const names = cuts.some((cut) => cut.cutType === 'f') && externalFaceNames[shape];
  return names ? new FaceRenamingMapper(swizzler, new FaceNameSwizzler(names)) : new IdentityMapper();
}

/**
 * Some shapes insist on a single kind of cut and others do not: shape c with f and v cuts gets the
 * empty marker, while shape d with the same cuts still gets MegaminxMapper. Without cuts the set
 * of kinds is empty and no branch matches.
 */
export function mapperMarker({ shape, cuts }: PuzzleDescription): MapperMarker {
  const kinds = new Set(cuts.map((cut) => cut.cutType));
  const onlyKind = kinds.size === 1 ? cuts[0]!.cutType : undefined;
  if (shape === 'c' && onlyKind === 'f') return 'NxNxNCubeMapper';
  if (shape === 'c' && onlyKind === 'v') return 'SkewbMapper';
  if (shape === 't' && kinds.size > 0 && !kinds.has('e')) return 'PyraminxOrTetraminxMapper';
  if (shape === 'o' && onlyKind === 'f') return 'FTOMapper';
  return shape === 'd' && kinds.has('f') ? 'MegaminxMapper' : '';
}

export function resolveMapper(marker: MapperMarker, current: NotationMapper, solid: CutSolid): NotationMapper {
  const { swizzler, movesetgeos, movePlaneSets } = solid;
  const firstPlanes = movePlaneSets[0] ?? [];
  // The slice count of the first axis whose positive end is a face, or 0 without such an axis. A
  // count of 3 means two parallel planes.
  const faceSlices = movesetgeos.find(([, kind]) => kind === 'f')?.[4] ?? 0;
  switch (marker) {
    case 'NxNxNCubeMapper':
      return new NxNxNCubeMapper(faceSlices);
    case 'SkewbMapper':
      return firstPlanes.length === 1 ? new SkewbMapper(swizzler) : current;
    case 'PyraminxOrTetraminxMapper':
      // The length is tested first, so that each plane has a counterpart in pyraminxCuts.
      return firstPlanes.length === 2 && firstPlanes.every((plane, i) => Math.abs(plane.a - pyraminxCuts[i]!) < epsilon)
        ? new PyraminxMapper(swizzler)
        : new TetraminxMapper(swizzler);
    case 'FTOMapper':
      return faceSlices === 3 ? new FTOMapper(current, swizzler) : current;
    case 'MegaminxMapper':
      return faceSlices === 3 ? new MegaminxMapper(current) : current;
    default:
      return current;
  }
}
