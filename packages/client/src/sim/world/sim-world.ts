import { AmbientLight, DirectionalLight, MathUtils, PerspectiveCamera, Scene } from 'three';
import { Cube } from '../cube/cube.ts';
import { SIZE } from '../define.ts';
import type { SimController } from '../gestures/sim-controller.ts';
import { DEFAULT_VIEW_ROTATION, type ViewRotation } from '../gestures/view-rotation.ts';
import type { SimModel } from '../sim-model.ts';
import { HintOverlay } from './hint-overlay.ts';
import { buildModel, type PuzzleKind, traitsOf } from './puzzle-kinds.ts';

function cornerLight(corner: number): DirectionalLight {
  const light = new DirectionalLight(0xffffff, 0.15 * Math.PI);
  light.position.fromArray([1, 2, 4].map((bit) => (corner & bit ? 3 : -3) * SIZE));
  return light;
}

/** The scene, its camera and lights, and one puzzle on show. A puzzle that was shown before comes back as it was left. */
export class SimWorld {
  /** Of the view, in layout pixels. Like the four below, they take effect at `resize`. */
  width = 1;
  height = 1;
  scale = 1;
  /** How far off the camera stands; the framing stays the same. */
  perspective = 5;
  panX = 0;
  panY = 0;

  readonly scene = new Scene();
  readonly camera = new PerspectiveCamera();
  readonly ambient = new AmbientLight(0xffffff, 0.75 * Math.PI);
  readonly directional = new DirectionalLight(0xffffff, 0.4 * Math.PI);
  readonly faceHints = new HintOverlay();
  /** Called whenever a change of a puzzle has come to rest. */
  readonly callbacks: (() => void)[] = [];
  /** The model on show, whatever its kind. */
  cube: SimModel;
  puzzleKind: PuzzleKind = 3;
  controller: SimController | undefined;
  /** Wakes whoever draws it. */
  onDirty: (() => void) | undefined;
  private readonly rimLights = Array.from({ length: 8 }, (_, corner) => cornerLight(corner));
  private readonly models = new Map<PuzzleKind, SimModel>();

  constructor() {
    this.directional.position.set(SIZE, 3 * SIZE, 2 * SIZE);
    this.scene.matrixAutoUpdate = false;
    this.scene.add(this.ambient, this.directional, this.faceHints);
    this.cube = this.modelOf(3);
    this.setPuzzle(3);
    this.setViewRotation(DEFAULT_VIEW_ROTATION);
  }

  get dirty(): boolean {
    return this.cube.dirty;
  }

  set dirty(isDirty: boolean) {
    this.cube.dirty = isDirty;
  }

  get order(): number {
    return this.cube.order;
  }

  set order(order: number) {
    this.setPuzzle(order);
  }

  /** The model on show if it is a cube with layers: plain, of mirror blocks or of balls. */
  get layeredCube(): Cube | undefined {
    return this.cube instanceof Cube ? this.cube : undefined;
  }

  readonly callback = (): void => {
    for (const listener of this.callbacks) listener();
  };

  setViewRotation({ x, y, z }: ViewRotation): void {
    this.scene.rotation.set(x, y, z);
    this.scene.updateMatrix();
    this.dirty = true;
  }

  /** Any kind but a cube must have come through `loadPuzzleKind`. */
  setPuzzle(kind: PuzzleKind): void {
    const model = this.modelOf(kind);
    if (this.controller) this.controller.disable = !(model instanceof Cube);
    if (traitsOf(this.puzzleKind).settles) this.cube.finishAnimations();
    this.scene.remove(this.cube, ...this.rimLights);
    this.scene.add(model, ...(traitsOf(kind).hasRimLights ? this.rimLights : []));
    this.cube = model;
    this.puzzleKind = kind;
    this.resize();
  }

  /** The shorter side of the view always spans the same part of the scene. */
  resize(): void {
    const { camera, width, height } = this;
    const { halfExtent, reach } = traitsOf(this.puzzleKind);
    const distance = halfExtent * this.perspective;
    camera.fov = MathUtils.radToDeg(2 * Math.atan(height / Math.min(width, height) / this.scale / this.perspective));
    camera.aspect = width / height;
    camera.near = Math.max(distance - reach * SIZE, 0.4 * SIZE);
    camera.far = distance + 8 * SIZE;
    camera.position.set(this.panX, this.panY, distance);
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld();
    this.dirty = true;
  }

  /** Of kinds that are not on show; each is built anew when next asked for. */
  disposeModels(...kinds: PuzzleKind[]): void {
    for (const kind of kinds) {
      this.models.get(kind)?.dispose();
      this.models.delete(kind);
    }
  }

  dispose(): void {
    this.disposeModels(...this.models.keys());
    this.faceHints.dispose();
  }

  private modelOf(kind: PuzzleKind): SimModel {
    const known = this.models.get(kind);
    if (known) return known;
    const model = buildModel(kind);
    model.callbacks.push(this.callback);
    model.onDirty = () => this.onDirty?.();
    this.models.set(kind, model);
    return model;
  }
}
