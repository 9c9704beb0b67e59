/** What stickers add to the library's materials: an outline, a tile of a picture, and a glow of their own. */
import { Color, type Material, type Texture, Vector2 } from 'three';
import { COLORS } from '../define.ts';
import { sharedLook } from './cube-materials.ts';

/**
 * Every call makes fresh values except `uOutlineSdf`, which is the shared sticker shape itself: a
 * change to that reaches all materials built from these uniforms.
 */
export const createStickerUniforms = () => ({
  uOutlineColor: { value: new Color(COLORS.High) },
  uOutlineSdf: sharedLook.stickerShape,
  uPictureAtlas: { value: null as Texture | null },
  uPictureScale: { value: new Vector2() },
  uStickerEmission: { value: 0 },
});

const varyings = `
  varying vec2 vStickerPoint; varying vec2 vPicturePoint; varying float vOutline; varying float vPictured;\n`;
const vertexHead = `
  attribute float aOutline, aPictureOn; attribute vec2 aPictureCenter, aPictureDirection; uniform vec2 uPictureScale;`;
/**
 * Multiplying by `normal.z` keeps the picture on the front: the sides give 0 and the back a
 * negative number, both under the 0.5 that the fragment shader asks for.
 */
const vertex = `
  vStickerPoint = position.xy;
  vOutline = aOutline;
  vPicturePoint = aPictureCenter + position.xy * aPictureDirection * uPictureScale;
  vPictured = aPictureOn * normal.z;`;
const fragmentHead = `
  uniform vec3 uOutlineColor; uniform vec2 uOutlineSdf; uniform sampler2D uPictureAtlas; uniform float uStickerEmission;`;
/**
 * The outline comes last and so covers the picture. It is a band that starts 4.5 units inside the
 * rounded edge: with a shape of (40, 5), the point (42, 0) gives 2 - 5 = -3 and is outlined, while
 * (40, 0) gives -5 and is not.
 */
const fragment = `
  if (vPictured > 0.5) diffuseColor.rgb = texture2D(uPictureAtlas, vPicturePoint).rgb;
  vec2 beyond = abs(vStickerPoint) - uOutlineSdf.x;
  float outside = min(max(beyond.x, beyond.y), 0.0) + length(max(beyond, 0.0)) - uOutlineSdf.y;
  if (vOutline > 0.5 && outside > -4.5) diffuseColor.rgb = uOutlineColor;`;

export function extendStickerMaterial(material: Material, uniforms: ReturnType<typeof createStickerUniforms>): void {
  material.customProgramCacheKey = () => 'sticker-outline|picture-cube|sticker-emission';
  material.onBeforeCompile = (shader) => {
    Object.assign(shader.uniforms, uniforms);
    shader.vertexShader = (vertexHead + varyings + shader.vertexShader).replace(
      '#include <begin_vertex>',
      `$&${vertex}`,
    );
    // The glow must be added before `opaque_fragment`, which writes `outgoingLight` out. It uses
    // the final colour, so pictures and outlines glow too.
    shader.fragmentShader = (fragmentHead + varyings + shader.fragmentShader)
      .replace('#include <color_fragment>', `$&${fragment}`)
      .replace('#include <opaque_fragment>', 'outgoingLight += diffuseColor.rgb * uStickerEmission;\n$&');
  };
}
