/** What a clock looks like: a disc with nine dials on each side, one side dark and one light. */
import {
  CircleGeometry,
  CylinderGeometry,
  Group,
  type Mesh,
  MeshBasicMaterial,
  type Object3D,
  ShapeGeometry,
} from 'three';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { type Point, pointAround } from '../../base/plane-points.ts';
import { ownSlots } from '../toolbox/move-words.ts';
import { bodyMaterial, roleMesh } from '../toolbox/piece-meshes.ts';
import { shapeOf } from '../toolbox/polygons.ts';

/**
 * The sizes depend on each other: an hour mark lies 34 from its dial's centre and reaches at most
 * 37.6, just under half the pitch of 39, so the marks of neighbouring dials do not touch.
 */
const RADIUS = 158;
const HALF_DEPTH = 14;
const PITCH = 78;
const DIAL_RADIUS = 28;
const TWELVE_COLOR = '#ff3b30';
const SIDES = [
  { plate: '#1d4f91', dial: '#ffffff' },
  { plate: '#cfe4ff', dial: '#14325c' },
];

/**
 * The lift keeps flat shapes apart in depth; at the same height they would flicker through each
 * other.
 */
const flat = (geometry: Mesh['geometry'], color: string, lift: number) =>
  roleMesh('sticker', geometry, new MeshBasicMaterial({ color })).translateZ(lift);

const disc = (radius: number, [x, y]: Point) => new CircleGeometry(radius, radius > 5 ? 64 : 10).translate(x, y, 0);

/**
 * Angles fall by 30 degrees an hour from 90 at twelve, so hour 3 lies at 0 and hour 6 at -90,
 * clockwise for the viewer.
 */
const hourMark = (hour: number, radius: number) => disc(radius, pointAround([0, 0], DIAL_RADIUS + 6, 90 - 30 * hour));

/** The hand hangs on the pivot, whose z axis points into the puzzle: a positive turn is clockwise. */
function buildDial(pivot: Object3D, hand: Object3D, colors: (typeof SIDES)[number]): Group {
  const needle = new ShapeGeometry(
    shapeOf([
      [-6, 0],
      [6, 0],
      [0, DIAL_RADIUS - 1],
    ]),
  );
  // This half turn undoes the one of the group around the pivot. Without it the needle would show
  // its back, which a basic material does not draw by default.
  hand.add(flat(mergeGeometries([needle, disc(6, [0, 0])]), colors.plate, 0).rotateY(Math.PI));
  return new Group().add(
    flat(
      mergeGeometries([disc(DIAL_RADIUS, [0, 0]), ...ownSlots(11).map((hour) => hourMark(hour + 1, 1.8))]),
      colors.dial,
      1,
    ),
    flat(hourMark(0, 3.6), TWELVE_COLOR, 1),
    new Group().translateZ(2).rotateY(Math.PI).add(pivot.add(hand)),
  );
}

export function buildClockBody(pivots: readonly Object3D[], hands: readonly Object3D[]): Object3D[] {
  const rod = (radius: number, length: number) => new CylinderGeometry(radius, radius, length, 64).rotateX(Math.PI / 2);
  const sides = SIDES.map((colors, side) => {
    // Slots 0 to 8 belong to the first side and 9 to 17 to the second, in rows from the top left:
    // place 5 lands at x 78, y 0.
    const dials = ownSlots(9).map((place) =>
      buildDial(pivots[9 * side + place]!, hands[9 * side + place]!, colors)
        .translateX(((place % 3) - 1) * PITCH)
        .translateY((1 - Math.floor(place / 3)) * PITCH),
    );
    // The turn must come before the shift, because `translateZ` follows the group's own axis: the
    // second side thus moves to z -15 and faces outwards.
    return new Group()
      .rotateY(side * Math.PI)
      .translateZ(HALF_DEPTH + 1)
      .add(flat(disc(RADIUS - 4, [0, 0]), colors.plate, 0), ...dials);
  });
  // At 78 × √½ from the middle, each pin stands at 39 in x and y, centred between four dials. Its
  // length of 44 lets it stick out by 8 on both sides.
  const pins = [45, 135, 225, 315].map((degrees) =>
    rod(7, 2 * HALF_DEPTH + 16).translate(...pointAround([0, 0], PITCH * Math.SQRT1_2, degrees), 0),
  );
  return [
    roleMesh('body', rod(RADIUS, 2 * HALF_DEPTH), bodyMaterial()),
    roleMesh('body', mergeGeometries(pins), bodyMaterial(0x9aa3ad)),
    ...sides,
  ];
}
