/** A second, small picture of a world's puzzle, from the other side. Its owner draws it after each frame of the first. */
import { Box3, InstancedMesh, MathUtils, Matrix4, PerspectiveCamera, Quaternion, Vector3 } from 'three';
import type { SimModel } from '../sim-model.ts';
import { CanvasRenderer } from './canvas-renderer.ts';
import { traitsOf } from './puzzle-kinds.ts';
import type { SimWorld } from './sim-world.ts';

export interface BackView {
  /** Fills whatever holds it. */
  readonly domElement: HTMLCanvasElement;
  setSize(pixels: number): void;
  /** The hook gets the camera just before the drawing. */
  render(world: SimWorld, hook?: (camera: PerspectiveCamera) => void): void;
  dispose(): void;
}

/** In the scene's own frame, however the view is turned. */
function measureCentre({ scene, cube }: SimWorld): Vector3 {
  // The old matrix object is set aside and put back, not overwritten, so its turn survives the
  // measuring. With the identity in its place the box lies along the scene's own axes, and the
  // centre does not shift as the view turns.
  const turned = scene.matrix;
  scene.matrix = new Matrix4();
  scene.updateMatrixWorld(true);
  // An InstancedMesh keeps its bounding box once it is worked out. Clearing it makes setFromObject
  // measure the instances where they stand now.
  cube.traverse((node) => {
    if (node instanceof InstancedMesh) node.boundingBox = null;
  });
  const centre = new Box3().setFromObject(cube).getCenter(new Vector3());
  scene.matrix = turned;
  scene.updateMatrixWorld(true);
  return centre;
}

export function createBackView(pieceSize: number, pixels: number): BackView {
  const renderer = new CanvasRenderer(devicePixelRatio);
  Object.assign(renderer.domElement.style, { width: '100%', height: '100%' });
  const setSize = (side: number) => renderer.setSize(side, side, false);
  setSize(pixels);
  const camera = new PerspectiveCamera();
  camera.layers.enable(1);
  const [target, up, halfTurn] = [new Vector3(), new Vector3(), new Quaternion()];

  const watched = new Set<SimModel>();
  let measured: { model: SimModel; moves: number; centre: Vector3 } | undefined;
  const forgetCentre = () => {
    measured = undefined;
  };

  function centreOf(world: SimWorld): Vector3 {
    const model = world.cube;
    // The set keeps the hook from being pushed twice on one model, and tells `dispose` where to
    // take it off.
    if (!watched.has(model)) model.callbacks.push(forgetCentre);
    watched.add(model);
    if (measured?.model !== model || measured.moves !== model.history.length) {
      measured = { model, moves: model.history.length, centre: measureCentre(world) };
    }
    return measured.centre;
  }

  return {
    domElement: renderer.domElement,
    setSize,
    render(world, hook) {
      const { scene, perspective } = world;
      const { back, backReach } = traitsOf(world.puzzleKind);
      const distance = pieceSize * back * perspective;
      // Perspective cancels out in the size of the picture: half the height seen at the target is
      // distance / perspective, which is pieceSize * back. With pieceSize 1, back 3 and
      // perspective 4 the distance is 12 and the half height 3.
      camera.fov = MathUtils.radToDeg(2 * Math.atan(1 / perspective));
      camera.near = Math.max(distance - backReach * pieceSize, 0.4 * pieceSize);
      camera.far = distance + 8 * pieceSize;
      target.copy(centreOf(world)).applyMatrix4(scene.matrix);
      // The half turn goes round the scene's own upright axis, so a tilted puzzle is still seen
      // from its opposite side. With an unturned scene the offset (0, 0, distance) becomes (0, 0,
      // -distance).
      halfTurn.setFromAxisAngle(up.set(0, 1, 0).applyQuaternion(scene.quaternion), Math.PI);
      camera.position.set(0, 0, distance).applyQuaternion(halfTurn).add(target);
      camera.up.set(0, 1, 0).applyQuaternion(halfTurn);
      camera.lookAt(target);
      camera.updateProjectionMatrix();
      hook?.(camera);
      renderer.remember(scene);
      renderer.render(scene, camera);
    },
    dispose() {
      for (const { callbacks } of watched) {
        // For a hook that is already gone indexOf gives -1, and splice would then take off the
        // last callback instead.
        if (callbacks.includes(forgetCentre)) callbacks.splice(callbacks.indexOf(forgetCentre), 1);
      }
      watched.clear();
      forgetCentre();
      renderer.release();
    },
  };
}
