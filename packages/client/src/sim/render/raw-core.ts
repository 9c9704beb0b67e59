/** Pieces without stickers: every point of the body takes the colour of the outer face that it is nearest to. */
import {
  type BufferGeometry,
  Color,
  InstancedBufferAttribute,
  type Material,
  MeshBasicMaterial,
  MeshPhongMaterial,
} from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import { FACE, FACE_NORMALS } from '../define.ts';
import { setMaterialOpacity, sharedLook } from './cube-materials.ts';

export type FaceColors = Readonly<Record<CubeFace, string>>;

/** The normals of up to three faces, then their colours. */
const NAMES = ['aRawN0', 'aRawN1', 'aRawN2', 'aRawC0', 'aRawC1', 'aRawC2'];
/**
 * Laid out like `NAMES`: the colour that goes with the normal at index p sits at 3 + p.
 */
export type RawCoreAttributes = readonly InstancedBufferAttribute[];

/**
 * Both materials hold this same object among their uniforms, so one write reaches both and no
 * shader has to be compiled again.
 */
const uCoreBorder = { value: 0 };

const varyings = `varying vec3 vRawPoint; varying vec3 vRawNormal[3]; varying vec3 vRawColor[3];\n`;
const vertex = `
  vRawPoint = position;
  ${[0, 1, 2].map((pair) => `vRawNormal[${pair}] = aRawN${pair}; vRawColor[${pair}] = aRawC${pair};`).join('\n')}`;
/**
 * Picks the face whose normal the point reaches farthest along. An unused pair has a zero normal,
 * and its reach of 0 could beat a real negative one, so the length test skips it. The rest
 * measures the distance from a rounded square in that face's plane, negative inside. With the
 * border on, points beyond the square keep the material's own colour.
 */
const fragment = `
  vec3 rawColor = diffuseColor.rgb;
  vec3 rawNormal = vec3(0.0);
  float farthest = -1e30;
  for (int i = 0; i < 3; i++) {
    float reach = dot(vRawPoint, vRawNormal[i]);
    if (dot(vRawNormal[i], vRawNormal[i]) > 0.25 && reach > farthest) {
      farthest = reach;
      rawColor = vRawColor[i];
      rawNormal = vRawNormal[i];
    }
  }
  vec3 beyond = abs(vRawPoint - rawNormal * dot(vRawPoint, rawNormal)) - uRawSdf.x;
  float outside = min(max(beyond.x, max(beyond.y, beyond.z)), 0.0) + length(max(beyond, 0.0)) - uRawSdf.y;
  if (uCoreBorder < 0.5 || outside <= 0.0) diffuseColor.rgb = rawColor;`;

function withRawCore<Kind extends Material>(material: Kind): Kind {
  // A fixed key lets the compiled program be reused. Three.js also keys programs by the kind of
  // material, so the Phong and basic versions stay apart.
  material.customProgramCacheKey = () => 'raw-core';
  material.onBeforeCompile = (shader) => {
    Object.assign(shader.uniforms, { uCoreBorder, uRawSdf: sharedLook.stickerShape });
    shader.vertexShader = `attribute vec3 ${NAMES.join(', ')};\n${varyings}${shader.vertexShader}`.replace(
      '#include <begin_vertex>',
      `$&${vertex}`,
    );
    // `$&` keeps the include and puts the new code after it. The colour is therefore set before
    // the lighting, which still shades it.
    shader.fragmentShader =
      `uniform float uCoreBorder; uniform vec2 uRawSdf;\n${varyings}${shader.fragmentShader}`.replace(
        '#include <color_fragment>',
        `$&${fragment}`,
      );
  };
  return material;
}

export const rawCoreMaterial = withRawCore(new MeshPhongMaterial({ specular: 0x222222, shininess: 4 }));
export const rawCoreBasicMaterial = withRawCore(new MeshBasicMaterial());

/** Whether dark grooves part the colours. */
export function setRawCoreFlag(isOn: boolean): void {
  uCoreBorder.value = Number(isOn);
}

export function setCoreMaterialOpacity(opacity: number): void {
  for (const material of [rawCoreMaterial, rawCoreBasicMaterial]) setMaterialOpacity(material, opacity);
}

/**
 * Fills `existing` in place when it is given, so that must have room for `count` instances. New
 * arrays start as zeros, which leaves unused pairs with the zero normal that the shader skips.
 */
export function buildRawCoreAttributes(
  count: number,
  cubeletFaceSlot: Int32Array,
  faceColors: FaceColors,
  existing?: RawCoreAttributes,
): RawCoreAttributes {
  const attributes = existing ?? NAMES.map(() => new InstancedBufferAttribute(new Float32Array(3 * count), 3));
  const colors = FACE_NORMALS.map((_, face) => new Color(faceColors[FACE[face]!]));
  for (let instance = 0; instance < count; instance++) {
    // A slot below 0 means that the face doesn't show. A piece with faces 0, 2 and 5 fills pairs
    // 0, 1 and 2, its colours going to attributes 3, 4 and 5. `pair` moves on only after both
    // writes.
    for (let face = 0, pair = 0; face < 6 && pair < 3; face++) {
      if (cubeletFaceSlot[6 * instance + face]! < 0) continue;
      attributes[pair]!.setXYZ(instance, ...FACE_NORMALS[face]!);
      colors[face]!.toArray(attributes[3 + pair++]!.array, 3 * instance);
    }
  }
  for (const attribute of attributes) attribute.needsUpdate = true;
  return attributes;
}

export function attachRawCoreAttributes(geometry: BufferGeometry, attributes: RawCoreAttributes): BufferGeometry {
  for (const [index, name] of NAMES.entries()) geometry.setAttribute(name, attributes[index]!);
  return geometry;
}
