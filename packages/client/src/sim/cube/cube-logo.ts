import { Matrix4, Mesh, MeshBasicMaterial, PlaneGeometry, Vector3 } from 'three';
import { SIZE } from '../define.ts';

const [size, lying] = [new Vector3(), new Matrix4()];

/** A picture on the middle of a cube's top. */
export class CubeLogo extends Mesh<PlaneGeometry, MeshBasicMaterial> {
  constructor() {
    super(new PlaneGeometry(48, 48), new MeshBasicMaterial({ transparent: true, depthWrite: false }));
    this.renderOrder = 2;
  }

  /** It keeps its size on a block of any height. */
  restOn(cubelet: Matrix4, lift: number): void {
    cubelet.decompose(this.position, this.quaternion, size);
    lying.makeRotationX(-Math.PI / 2).setPosition(0, (SIZE / 2) * Math.abs(size.y) + lift, 0);
    lying.premultiply(cubelet.compose(this.position, this.quaternion, size.setScalar(1)));
    lying.decompose(this.position, this.quaternion, this.scale);
  }
}
