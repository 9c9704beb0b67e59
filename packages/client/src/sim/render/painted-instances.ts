/** What colour each sticker of a cube has: by its key, the mask over it, and the picture on its face. */
import { Color, InstancedBufferAttribute, type Texture } from 'three';
import type { Cube } from '../cube/cube.ts';
import { NET_FACES } from '../cube/cube-grid.ts';
import { COLORS, FACE } from '../define.ts';
import {
  FM_DIM,
  FM_DIM_WHITE,
  FM_FIXED_COLOR,
  FM_OUTLINE,
  FM_REGULAR,
  type StickeringMaskFn,
} from '../masks/facelet-codes.ts';
import { buildPictureAtlas, type PictureFaces, pictureTileCenter } from './picture-atlas.ts';
import { PlacedInstances, type StickerSlot } from './placed-instances.ts';
import { createStickerUniforms, extendStickerMaterial } from './sticker-shader.ts';

/** How much of a sticker's colour its hint keeps; the rest is the page's. */
const HINT_FACE_MIX = 0.35;
/**
 * Only compared with or cloned, so it must never be changed in place.
 */
const WHITE = new Color('#ffffff');

/**
 * Each setter stores its input and repaints through paint, which works out a sticker's colour
 * afresh from all of them. No setter needs to know what the others did.
 */
export class PaintedInstances extends PlacedInstances {
  protected readonly uniforms = createStickerUniforms();
  protected readonly slotAttributes;
  /**
   * One code for each slot, in the order of the slots; undefined means no mask.
   */
  private stickeringCodes: Uint8Array | undefined;
  private faceColorOverride: Readonly<Partial<Record<string, string>>> | undefined;
  private previewStickers: ((initial: number, face: number) => boolean) | undefined;
  private readonly hintBgColor = WHITE.clone();
  private pictureFaces: PictureFaces = {};
  /**
   * Grows with each request and on disposal, so an atlas that arrives late can be told from the
   * one still wanted.
   */
  private pictureLoadToken = 0;
  /**
   * False from a change of pictures until their atlas is there; meanwhile the stickers show plain
   * colours.
   */
  private isAtlasCurrent = false;
  private pictureBaseColors = false;
  private pictureFallbackColor = COLORS.Core;

  constructor(cube: Cube) {
    super(cube);
    // Values are laid out in slot order, so that instance n of the sticker mesh reads those of
    // slot n.
    const attribute = (size: number, valuesOf: (slot: StickerSlot) => number[]) =>
      new InstancedBufferAttribute(new Float32Array(this.slots.flatMap(valuesOf)), size);
    this.slotAttributes = {
      aOutline: attribute(1, () => [0]),
      aPictureOn: attribute(1, () => [0]),
      aPictureCenter: attribute(2, ({ cubelet, face }) => pictureTileCenter(cubelet.initial, face, cube.order)),
      // On B a sticker's own axes run against the face's right and up.
      aPictureDirection: attribute(2, ({ face }) => (face === FACE.B ? [-1, -1] : [1, 1])),
    };
    extendStickerMaterial(this.stickerMaterial, this.uniforms);
    this.refreshStickerColors();
  }

  /** The marks travel with the pieces. */
  setStickering(maskFn: StickeringMaskFn | undefined): void {
    if (!maskFn && !this.stickeringCodes) return;
    // The function is asked once for each slot and its answers are kept. If they would change, it
    // has to be set again.
    this.stickeringCodes = maskFn && Uint8Array.from(this.slots, ({ cubelet, face }) => maskFn(cubelet.initial, face));
    this.refreshStickerColors();
  }

  /** Outlines more stickers, beside those of the mask. */
  setStickerPreview(isOutlined: ((initial: number, face: number) => boolean) | undefined): void {
    this.previewStickers = isOutlined;
    this.refreshStickerColors();
  }

  setOutlineColor(color: string): void {
    this.uniforms.uOutlineColor.value.set(color);
    this.cube.dirty = true;
  }

  setFaceColorOverride(colors: Readonly<Partial<Record<string, string>>> | undefined): void {
    this.faceColorOverride = colors && { ...colors };
    this.refreshStickerColors();
  }

  setHintBackdrop(color: string): void {
    this.hintBgColor.set(color);
    // Before the first showing there is nothing to repaint; the stored backdrop is used when the
    // hints are filled.
    if (!this.hintNeedsPopulate) this.refreshStickerColors();
  }

  /** Whether the sides of a pictured sticker keep its colour, and what they have if not. */
  setPictureBaseColors(isOn: boolean, fallbackColor: string): void {
    [this.pictureBaseColors, this.pictureFallbackColor] = [isOn, fallbackColor];
    this.refreshStickerColors();
  }

  setPictureFaces(sources: PictureFaces = {}, onDone?: () => void): void {
    const letters = NET_FACES.map((face) => FACE[face]!);
    // A missing address and an empty one count as the same. With nothing changed, nothing is
    // loaded and onDone is not called.
    if (letters.every((letter) => (sources[letter] ?? '') === (this.pictureFaces[letter] ?? ''))) return;
    this.pictureFaces = { ...sources };
    this.isAtlasCurrent = false;
    this.refreshStickerColors();
    const token = ++this.pictureLoadToken;
    const show = (atlas: Texture | null) => {
      // A newer request or disposal has overtaken this one. Nothing else holds its texture, so it
      // is freed here.
      if (token !== this.pictureLoadToken) return atlas?.dispose();
      this.uniforms.uPictureAtlas.value?.dispose();
      this.uniforms.uPictureAtlas.value = atlas;
      this.isAtlasCurrent = true;
      this.refreshStickerColors();
      onDone?.();
    };
    // Without pictures this happens at once, and onDone runs before the method returns.
    if (!letters.some((letter) => sources[letter])) show(null);
    else {
      buildPictureAtlas(sources).then(show, (error) => {
        if (token === this.pictureLoadToken) console.warn('[sim] picture cube atlas failed', error);
      });
    }
  }

  /** After the piece's own colours have changed. */
  applyStick(initial: number, face: number, value: string): void {
    const cubelet = this.cube.initials.get(initial);
    const slot = cubelet ? (this.cubeletFaceSlot[6 * cubelet.instance + face] ?? -1) : -1;
    if (!cubelet || slot < 0) return;
    // The value only decides whether the sticker is shown. Its colour is read from the piece in
    // paint, which is why the piece must be changed first.
    this.slots[slot]!.visible = value !== 'remove';
    this.placeAll([cubelet]);
    this.paint([slot]);
  }

  refreshStickerColors(): void {
    this.paint(this.slots.keys());
  }

  /**
   * The mask's fixed colour comes first, then the override, then the common table, and gray for an
   * unknown key.
   */
  resolveStickerColor(slot: number, key = 'Gray'): Color {
    const code = this.stickeringCodes?.[slot] ?? FM_REGULAR;
    const color = new Color(FM_FIXED_COLOR[code] ?? this.faceColorOverride?.[key] ?? COLORS[key] ?? COLORS.Gray);
    if (code !== FM_DIM) return color;
    // Halved as sRGB values, which is nearer to what the eye sees: a full channel becomes 0.5,
    // about 0.21 in linear light. Halving the linear value would leave it at about 0.74.
    return color.equals(WHITE)
      ? color.set(FM_DIM_WHITE)
      : color.convertLinearToSRGB().multiplyScalar(0.5).convertSRGBToLinear();
  }

  computeHintColor(slot: number, key?: string): Color {
    // A channel of 1 over a backdrop of 0 comes out as 0.35, and one of 0 over a backdrop of 1 as
    // 0.65.
    return this.resolveStickerColor(slot, key).lerp(this.hintBgColor, 1 - HINT_FACE_MIX);
  }

  override dispose(): void {
    // Makes an atlas that is still loading free itself on arrival.
    this.pictureLoadToken++;
    this.uniforms.uPictureAtlas.value?.dispose();
  }

  private paint(slots: Iterable<number>): void {
    const { aOutline, aPictureOn } = this.slotAttributes;
    const sides = new Color(this.pictureFallbackColor);
    for (const slot of slots) {
      const { cubelet, face } = this.slots[slot]!;
      const code = this.stickeringCodes?.[slot] ?? FM_REGULAR;
      // Masks other than regular and outline hide the picture, so that their own colour can be
      // seen.
      const isPictured =
        this.isAtlasCurrent && !!this.pictureFaces[FACE[face]!] && (code === FM_REGULAR || code === FM_OUTLINE);
      const key = cubelet.colors[face];
      aOutline.setX(slot, Number(code === FM_OUTLINE || !!this.previewStickers?.(cubelet.initial, face)));
      aPictureOn.setX(slot, Number(isPictured));
      // Writing to the mesh at rest is enough: the moving twin and the back stickers use the same
      // colour buffer.
      this.stickers.resting.setColorAt(
        slot,
        isPictured && !this.pictureBaseColors ? sides : this.resolveStickerColor(slot, key),
      );
      if (!this.hintNeedsPopulate) this.hints.resting.setColorAt(slot, this.computeHintColor(slot, key));
    }
    for (const buffer of [
      aOutline,
      aPictureOn,
      this.stickers.resting.instanceColor!,
      this.hints.resting.instanceColor!,
    ]) {
      buffer.needsUpdate = true;
    }
    this.cube.dirty = true;
  }
}
