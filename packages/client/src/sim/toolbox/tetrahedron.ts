/** How the pyraminx and the Duo stand: U up, L to the front left, R to the front right, B to the back. */
import { Quaternion, Vector3 } from 'three';
import { DUO_CORNER_VECTORS } from '../../puzzles/others/pyraminx-duo.ts';
import { rotationAbout } from './pivot-anims.ts';
import { unitVector } from './plane-solids.ts';

export const VERTEX_AXES: readonly Vector3[] = DUO_CORNER_VECTORS.map(unitVector);

/** Outwards. Face k lies opposite vertex k. */
export const TETRAHEDRON_NORMALS: readonly Vector3[] = VERTEX_AXES.map((axis) => axis.clone().negate());

const up = new Vector3(0, 1, 0);

export const TETRAHEDRON_STANCE: Quaternion = rotationAbout(up, (13 * Math.PI) / 12).multiply(
  new Quaternion().setFromUnitVectors(VERTEX_AXES[0]!, up),
);
