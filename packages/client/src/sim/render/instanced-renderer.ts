/** Draws one cube. Its bases say where things are and what colour they have; here are the shapes and the materials. */
import type { BufferGeometry, Material, MeshPhongMaterial } from 'three';
import type { Cube } from '../cube/cube.ts';
import { NET_FACES } from '../cube/cube-grid.ts';
import { COLORS, FACE, STICKER_GAP_DEFAULT } from '../define.ts';
import { _ARROW, _HINT, _HINT_ARROW, _INNER, _STICKER, _STICKER_LOW } from './cube-geometry.ts';
import { CORE, CORE_BASIC, setMaterialOpacity, setStickerShapeScale, sharedLook, TRANS } from './cube-materials.ts';
import { PaintedInstances } from './painted-instances.ts';
import { pictureScale } from './picture-atlas.ts';
import {
  attachRawCoreAttributes,
  buildRawCoreAttributes,
  type FaceColors,
  type RawCoreAttributes,
  rawCoreBasicMaterial,
  rawCoreMaterial,
  setRawCoreFlag,
} from './raw-core.ts';

/**
 * Setters store what was asked for and then call cutStickers for the sticker shapes or dressBodies
 * for the bodies. Both end by marking the cube dirty.
 */
export class InstancedRenderer extends PaintedInstances {
  /**
   * Relative to the default gap: at 1 the stickers have the size they were modelled in.
   */
  private stickerScale = 1;
  private hasArrows = false;
  private isHollow = false;
  private isRaw = false;
  /** Its own copy of the shared material, once its body was given a look of its own. */
  private ownCore: MeshPhongMaterial | undefined;
  /**
   * Made at the first painting and then kept, even while raw bodies are switched off. Both shapes
   * carry the same attributes.
   */
  private raw: { attributes: RawCoreAttributes; frame: BufferGeometry; inner: BufferGeometry } | undefined;
  private stickerShapes: BufferGeometry[] = [];

  constructor(cube: Cube) {
    super(cube);
    this.cutStickers();
    this.setRawCore(false, COLORS, COLORS.Core, false);
  }

  /** For every cube drawn from now on. */
  setFaceColors(colors: Partial<FaceColors>): void {
    for (const letter of NET_FACES.map((face) => FACE[face]!)) COLORS[letter] = colors[letter] ?? COLORS[letter];
    this.refreshStickerColors();
    if (this.isRaw) this.paintBlocks(COLORS);
  }

  get hint(): boolean {
    return this.hints.resting.visible;
  }

  set hint(visible: boolean) {
    if (visible === this.hint) return;
    this.hints.set({ visible });
    // Hints are neither placed nor painted until this first showing. Afterwards they are kept up
    // to date even while hidden.
    if (this.hintNeedsPopulate) this.populateHint();
    this.cube.dirty = true;
  }

  /** As a part of a piece's width. */
  get stickerGap(): number {
    // The setter's formula turned round. If the default gap were 0.1, a gap of 0.28 would give the
    // scale 0.72 / 0.9 = 0.8, and 1 - 0.8 × 0.9 is 0.28 again.
    return 1 - this.stickerScale * (1 - STICKER_GAP_DEFAULT);
  }

  set stickerGap(gap: number) {
    const scale = (1 - gap) / (1 - STICKER_GAP_DEFAULT);
    // A gap of 1 or more would shrink the stickers to nothing or turn them over. Such values, NaN
    // and changes too small to see leave everything as it was, the shared look included.
    if (!Number.isFinite(scale) || scale <= 0 || Math.abs(scale - this.stickerScale) < 1e-6) return;
    this.stickerScale = scale;
    sharedLook.stickerGap = gap;
    setStickerShapeScale(scale);
    this.cutStickers();
  }

  get stickerEmission(): number {
    return this.uniforms.uStickerEmission.value;
  }

  set stickerEmission(wanted: number) {
    // Held between 0 and 1, so 1.7 becomes 1; NaN, infinities and cubes of low detail get 0.
    const emission = this.isLowDetail || !Number.isFinite(wanted) ? 0 : Math.min(1, Math.max(0, wanted));
    this.uniforms.uStickerEmission.value = emission;
    // Tone mapping is compiled into the shader, so only a step between zero and non-zero needs a
    // new one; going from 0.3 to 0.6 just changes the uniform. The comparison must come before the
    // flag is overwritten.
    if (this.stickerMaterial.toneMapped !== (emission === 0)) this.stickerMaterial.needsUpdate = true;
    this.stickerMaterial.toneMapped = emission === 0;
    this.cube.dirty = true;
  }

  set stickerOpacity(opacity: number) {
    setMaterialOpacity(this.stickerMaterial, opacity);
    // Stays transparent even at full opacity, unlike the stickers' own material.
    setMaterialOpacity(this.backMaterial, opacity, true);
    this.cube.dirty = true;
  }

  get arrow(): boolean {
    return this.hasArrows;
  }

  set arrow(isOn: boolean) {
    if (isOn === this.hasArrows || this.cube.isSphere) return;
    this.hasArrows = isOn;
    this.cutStickers();
  }

  /** Shows the far stickers from inside, for a body that can be seen through. */
  get xray(): boolean {
    return this.backStickers.resting.visible;
  }

  set xray(isOn: boolean) {
    this.backStickers.set({ visible: isOn && !this.cube.isSphere });
    // Lower orders are drawn first: back stickers 1, bodies 2, stickers 3, hints 4. That lets a
    // see-through body blend over what lies behind it. Switched off, all return to 0 and three.js
    // sorts them itself.
    const farToNear = [[this.backStickers], [this.frames, this.inners], [this.stickers], [this.hints]];
    for (const [depth, pairs] of farToNear.entries())
      for (const pair of pairs) pair.set({ renderOrder: isOn ? depth + 1 : 0 });
    this.cube.dirty = true;
  }

  set hollow(isOn: boolean) {
    this.isHollow = isOn;
    this.dressBodies();
  }

  setCoreAppearance(color: string, specular: string): void {
    // Cloned once, because a change to CORE itself would show on other cubes.
    this.ownCore ??= CORE.clone();
    this.ownCore.setValues({ color, specular });
    this.dressBodies();
  }

  setCoreOpacity(opacity: number): void {
    // Acts only once setCoreAppearance has made the copy; the shared material must not fade.
    if (this.ownCore) setMaterialOpacity(this.ownCore, opacity);
    this.cube.dirty = true;
  }

  get rawCore(): boolean {
    return this.isRaw;
  }

  /** Bodies in the colours of their faces. A cube of balls always has them, without grooves. */
  setRawCore(isOn: boolean, faceColors: FaceColors, coreColor: string, hasGrooves: boolean): void {
    this.isRaw = isOn || this.cube.isSphere;
    if (this.isRaw) {
      this.paintBlocks(faceColors);
      this.rawMaterial.color.set(coreColor);
      setRawCoreFlag(hasGrooves && !this.cube.isSphere);
    }
    this.dressBodies();
  }

  override dispose(): void {
    // The parent frees the picture atlas. Below go only things this cube owns; the shared
    // materials and uncut shapes stay, as other cubes may be using them.
    super.dispose();
    const materials = [this.ownCore, this.stickerMaterial, this.hintMaterial, this.backMaterial];
    const shapes = [...this.stickerShapes, this.raw?.frame, this.raw?.inner];
    for (const owned of [...materials, ...shapes, ...this.pairs.flatMap(({ both }) => both)]) owned?.dispose();
  }

  private get rawMaterial() {
    return this.isLowDetail ? rawCoreBasicMaterial : rawCoreMaterial;
  }

  private populateHint(): void {
    this.hintNeedsPopulate = false;
    this.placeAll();
    this.refreshStickerColors();
  }

  private paintBlocks(faceColors: FaceColors): void {
    const attributes = buildRawCoreAttributes(
      this.frames.count,
      this.cubeletFaceSlot,
      faceColors,
      this.raw?.attributes,
    );
    const painted = (shape: BufferGeometry) => attachRawCoreAttributes(shape.clone(), attributes);
    // The shapes are cloned only the first time. Later paintings must therefore fill the
    // attributes handed in above, since a new object would not be kept.
    this.raw ??= { attributes, frame: painted(this.frameGeometry), inner: painted(_INNER) };
  }

  private dressBodies(): void {
    const raw = this.isRaw ? this.raw : undefined;
    const plain = this.ownCore ?? (this.isLowDetail ? CORE_BASIC : CORE);
    // Raw colours win over hollow, and hollow over the cube's own or the shared core.
    const material: Material = raw ? this.rawMaterial : this.isHollow ? TRANS : plain;
    this.frames.set({ geometry: raw?.frame ?? this.frameGeometry, material });
    this.inners.set({ geometry: raw?.inner ?? _INNER, material });
    this.cube.dirty = true;
  }

  private cutStickers(): void {
    for (const shape of this.stickerShapes) shape.dispose();
    // Works on a copy, as the uncut shapes are shared. Depth is not scaled, so a wider sticker
    // gets no thicker.
    const scaled = (shape: BufferGeometry) => shape.clone().scale(this.stickerScale, this.stickerScale, 1);
    const sticker = scaled(this.hasArrows ? _ARROW : this.isLowDetail ? _STICKER_LOW : _STICKER);
    const flat = scaled(this.hasArrows ? _HINT_ARROW : _HINT);
    // Every newly cut sticker needs the same per-slot buffers again, or the shader would lose its
    // outlines and pictures.
    for (const [name, attribute] of Object.entries(this.slotAttributes)) sticker.setAttribute(name, attribute);
    this.stickerShapes = [sticker, flat];
    this.stickers.set({ geometry: sticker });
    for (const pair of [this.hints, this.backStickers]) pair.set({ geometry: flat });
    // Keeps one tile on one sticker at any size: for order 3 that is 384 / 3 = 128 picture pixels
    // across.
    this.uniforms.uPictureScale.value.set(...pictureScale(this.cube.order, this.stickerScale));
    this.cube.dirty = true;
  }
}
