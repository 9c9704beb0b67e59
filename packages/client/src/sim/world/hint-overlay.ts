/*
 * Draws short labels on canvases and floats them as sprites round a puzzle, fading them in and
 * out. Showing makes the sprites once and sets a target opacity; the tick then moves the opacity
 * towards it and tells the caller whether to draw. In camera overlay mode the labels ignore depth,
 * and the tick also hides those that face away from the camera. New sprites start at opacity 0, so
 * nothing is seen until a tick has run.
 */
import { type Camera, CanvasTexture, Group, Sprite, SpriteMaterial, SRGBColorSpace, Vector3 } from 'three';
import { FACE, FACE_NORMALS, SIZE, type Triple } from '../define.ts';

export interface HintLetter {
  readonly letter: string;
  readonly dir: Triple;
}

const CUBE_FACE_LETTERS: readonly HintLetter[] = FACE_NORMALS.map((dir, face) => ({ letter: FACE[face]!, dir }));
const FADE_MS = 200;
const LABEL_HEIGHT = 256;
const FONT = 'bold 200px system-ui, sans-serif';
const [outward, toCamera, centre] = [new Vector3(), new Vector3(), new Vector3()];

function drawLabel(text: string): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (!context) throw new Error('canvas-unavailable');
  context.font = FONT;
  // The text is measured in the font it is drawn in, and 56 pixels are added to leave room for the
  // outline. A narrow letter still gets a square of 256 by 256.
  canvas.width = Math.max(LABEL_HEIGHT, Math.ceil(context.measureText(text).width) + 56);
  canvas.height = LABEL_HEIGHT;
  // A new size has reset the context.
  Object.assign(context, { font: FONT, textAlign: 'center', textBaseline: 'middle', lineJoin: 'round', lineWidth: 16 });
  Object.assign(context, { strokeStyle: 'rgba(0,0,0,0.9)', fillStyle: 'rgba(255,255,255,0.98)' });
  // The outline goes first: the fill then covers its inner half, and about 8 of its 16 pixels stay
  // visible round the letter.
  context.strokeText(text, canvas.width / 2, 138);
  context.fillText(text, canvas.width / 2, 138);
  return canvas;
}

/** The names of a puzzle's faces or grips, floating round it. They are drawn when first shown. */
export class HintOverlay extends Group {
  private sprites: Sprite[] = [];
  private opacity = 0;
  private targetOpacity = 0;
  private isCameraOverlay = false;

  constructor(
    private readonly size = SIZE,
    private readonly letters = CUBE_FACE_LETTERS,
    private readonly distanceFactor = 2.6,
    private readonly sizeFactor = 1.2,
  ) {
    super();
    this.visible = false;
  }

  show(): void {
    if (this.sprites.length === 0 && typeof document !== 'undefined') {
      this.sprites = this.letters.map((letter) => this.spriteFor(letter));
      this.setCameraOverlay(this.isCameraOverlay);
    }
    this.targetOpacity = 1;
    this.visible = true;
  }

  hide(): void {
    this.targetOpacity = 0;
  }

  /** True when the scene must be drawn again. */
  tick(elapsedMs: number, camera?: Camera): boolean {
    const hasTurned = camera !== undefined && this.prepareForCamera(camera);
    const rest = this.targetOpacity - this.opacity;
    const step = elapsedMs / FADE_MS;
    // 50 ms move the opacity by 0.25. A step that would reach or pass the target lands on it, so
    // it never overshoots.
    this.opacity = Math.abs(rest) <= step ? this.targetOpacity : this.opacity + Math.sign(rest) * step;
    for (const { material } of this.sprites) material.opacity = this.opacity;
    this.visible = this.opacity > 0 || this.targetOpacity > 0;
    // The rest was taken before the step, so the tick that lands still asks for a drawing.
    return rest !== 0 || hasTurned;
  }

  /** In front of everything, and only the letters of the near side. */
  setCameraOverlay(isOn: boolean): void {
    this.isCameraOverlay = isOn;
    for (const sprite of this.sprites) {
      sprite.material.depthTest = !isOn;
      sprite.renderOrder = isOn ? 1000 : 0;
      sprite.visible ||= !isOn;
    }
  }

  prepareForCamera(camera: Camera): boolean {
    if (!this.isCameraOverlay) return false;
    toCamera.subVectors(camera.position, this.getWorldPosition(centre));
    // The > binds tighter than the !==, so this picks the letters whose visibility no longer
    // matches their side: a positive dot product means that a letter points towards the camera.
    const changed = this.sprites.filter(
      ({ position, visible }) =>
        visible !== outward.copy(position).transformDirection(this.matrixWorld).dot(toCamera) > 0,
    );
    for (const sprite of changed) sprite.visible = !sprite.visible;
    return changed.length > 0;
  }

  override dispose(): void {
    for (const { material } of this.sprites) {
      material.map?.dispose();
      material.dispose();
    }
  }

  private spriteFor({ letter, dir }: HintLetter): Sprite {
    const label = drawLabel(letter);
    const map = new CanvasTexture(label);
    map.setValues({ anisotropy: 4, colorSpace: SRGBColorSpace });
    const sprite = new Sprite(new SpriteMaterial({ map, opacity: 0, depthWrite: false }));
    const height = this.size * this.sizeFactor;
    sprite.position.fromArray(dir).setLength(this.size * this.distanceFactor);
    // The width follows the canvas, so a long label is not squeezed: 512 by 256 pixels give a
    // sprite twice as wide as high.
    sprite.scale.set((height * label.width) / LABEL_HEIGHT, height, 1);
    this.add(sprite);
    return sprite;
  }
}
