/**
 * From two rotations to a regular solid: its group, its faces and the vertices of the first one.
 *
 * Everything is listed in the order in which it is found, and faces, stickers and pieces are numbered after these
 * lists. Stored pictures name those numbers: no order here may change.
 */
import { epsilon, Quat } from './quat.ts';

export function closeRotations(generators: readonly Quat[]): Quat[] {
  const group = [new Quat(1, 0, 0, 0)];
  for (const element of group) {
    for (const generator of generators) {
      const product = generator.mul(element);
      if (!group.some((known) => known.isNearUpToSign(product))) group.push(product);
    }
  }
  return group;
}

/** For each place to which the rotations carry the plane, the first that does. */
export function distinctPlaneRotations(plane: Quat, rotations: readonly Quat[]): Quat[] {
  const images: Quat[] = [];
  return rotations.filter((rotation) => {
    const image = plane.rotateplane(rotation);
    if (images.some((known) => known.isNear(image))) return false;
    images.push(image);
    return true;
  });
}

/** With a tolerance: where four or five faces meet, rounding puts the vertex just outside one of them. */
const isInside = (point: Quat, planes: readonly Quat[]): boolean =>
  planes.every((plane) => Math.sign(plane.a) * (plane.dot(point) - plane.a) <= epsilon);

/** The vertices of the face on the first of the planes that bound a solid, counterclockwise seen from outside. */
export function faceVertices(planes: readonly Quat[]): Quat[] {
  const face = planes[0]!;
  const vertices: Quat[] = [];
  for (let j = 1; j < planes.length; j++) {
    for (let k = j + 1; k < planes.length; k++) {
      const point = face.intersect3(planes[j]!, planes[k]!);
      if (point && isInside(point, planes) && !vertices.some((known) => known.isNear(point))) vertices.push(point);
    }
  }
  for (let swapped = true; swapped; ) {
    swapped = false;
    for (let i = 0; i < vertices.length; i++) {
      const next = (i + 1) % vertices.length;
      if (face.dot(vertices[i]!.cross(vertices[next]!)) >= -epsilon) continue;
      [vertices[i], vertices[next]] = [vertices[next]!, vertices[i]!];
      swapped = true;
    }
  }
  return vertices;
}
