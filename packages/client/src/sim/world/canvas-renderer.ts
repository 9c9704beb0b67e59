import { type BufferGeometry, type Material, type Mesh, type Object3D, WebGLRenderer } from 'three';

/** A renderer on a clear canvas of its own, which gives everything back at the end: browsers allow few contexts. */
export class CanvasRenderer extends WebGLRenderer {
  private readonly drawn = new Set<BufferGeometry | Material>();

  /** Throws where no context can be had. */
  constructor(pixelRatio: number) {
    super({ antialias: true, alpha: true, preserveDrawingBuffer: true });
    this.setClearColor(0xffffff, 0);
    this.setPixelRatio(pixelRatio);
    Object.assign(this.domElement.style, { display: 'block', outline: 'none' });
  }

  /** Notes what a scene is made of, for `release`. */
  remember(scene: Object3D): void {
    scene.traverseVisible((node) => {
      const { geometry, material } = node as Partial<Mesh>;
      if (!geometry || !material) return;
      this.drawn.add(geometry);
      for (const each of Array.isArray(material) ? material : [material]) this.drawn.add(each);
    });
  }

  /**
   * Shapes and materials that all puzzles share hold on to every renderer that drew them until they are disposed of.
   * A renderer that still needs them uploads them again.
   */
  release(): void {
    for (const resource of this.drawn) resource.dispose();
    this.drawn.clear();
    this.domElement.remove();
    this.dispose();
    if (!this.getContext().isContextLost()) this.forceContextLoss();
  }
}
