/** The 24 ways in which a piece can lie, and what each turn makes of each. A turn's code is axis × 4 + quarter turns. */
import { Quaternion, Vector3 } from 'three';

/** By code. */
export const axisQuarterQuats: readonly Quaternion[] = Array.from({ length: 12 }, (_, code) =>
  new Quaternion().setFromAxisAngle(new Vector3().setComponent(code >> 2, -1), ((code & 3) * Math.PI) / 2),
);

function walkOrientations() {
  const quats = [new Quaternion()];
  /** At orientation × 12 + code. */
  const compose = new Uint8Array(24 * 12);
  for (const [from, start] of quats.entries()) {
    for (const [code, turn] of axisQuarterQuats.entries()) {
      if (code % 4 === 0) continue;
      const turned = turn.clone().multiply(start);
      const known = quats.findIndex((quat) => Math.abs(quat.dot(turned)) > 0.99);
      compose[from * 12 + code] = known < 0 ? quats.push(turned) - 1 : known;
    }
  }
  return { quats, compose };
}

export const cubeOrientationTable = walkOrientations();
