/** Everything that can be said about a picture, and what holds when nothing is said. */

import type { ArrowSpec } from './arrows.ts';
import { type ColorScheme, CUBE_IMAGE_NAMED_COLORS, CUBE_IMAGE_SCHEME } from './colors.ts';
import type { PlanSimplify } from './plan-simplification.ts';
import type { ViewportRotation } from './projection.ts';

export interface CubeImageOptions {
  /** Stickers along an edge. */
  cubeSize: number;
  /** In pixels. */
  width: number;
  height: number;
  viewportRotations: readonly ViewportRotation[];
  colorScheme: ColorScheme;
  /** Of the body and of the stickers' outlines. */
  cubeColor: string;
  /** In percent. */
  cubeOpacity: number;
  stickerOpacity: number;
  /** From the eye to the middle of the cube, in cube widths. */
  dist: number;
  /** The scale of the body's faces. */
  outlineWidth: number;
  /** Of the stickers' outlines. */
  strokeWidth: number;
  viewbox: Readonly<{ x: number; y: number; width: number; height: number }>;
  /** "plan", "q2look", "qlast" or "qcube"; anything else is the cube in perspective. */
  view?: string;
  /** The name of a stage; the stickers that don't matter at it take `maskColor`. */
  mask?: string;
  /** Moves that turn the mask before it is laid on the solved cube. */
  maskAlg?: string;
  maskColor: string;
  algorithm?: string;
  /** Moves that solve the cube shown; wins over `algorithm`. */
  case?: string;
  stickerColors?: readonly string[];
  /** Lower-case face letters, or o (grey), n (dark) and t (not drawn). They alone decide the colours when given. */
  facelets?: string | readonly string[];
  backgroundColor?: string;
  arrows?: string | readonly ArrowSpec[];
  defaultArrowColor?: string;
  /** In the plan view, leaves out the masked stickers of the sides. */
  hideGreySides?: boolean;
  planSimplify?: PlanSimplify;
}

export type GivenCubeImageOptions = { [Field in keyof CubeImageOptions]?: CubeImageOptions[Field] | undefined };

export const CUBE_IMAGE_DEFAULTS: Readonly<CubeImageOptions> = Object.freeze<CubeImageOptions>({
  cubeSize: 3,
  width: 128,
  height: 128,
  viewportRotations: [
    [1, 30],
    [0, -30],
  ],
  colorScheme: CUBE_IMAGE_SCHEME,
  cubeColor: 'black',
  cubeOpacity: 100,
  stickerOpacity: 100,
  dist: 5,
  outlineWidth: 0.94,
  strokeWidth: 0,
  viewbox: { x: -0.9, y: -0.9, width: 1.8, height: 1.8 },
  maskColor: CUBE_IMAGE_NAMED_COLORS.darkGray,
});

/** A given field replaces its default whole. No cube is smaller than one sticker a face. */
export function withDefaults(given: GivenCubeImageOptions): CubeImageOptions {
  const fields = Object.entries(given).filter(([, value]) => value !== undefined);
  const options: CubeImageOptions = { ...CUBE_IMAGE_DEFAULTS, ...Object.fromEntries(fields) };
  return { ...options, cubeSize: options.cubeSize >= 1 ? Math.floor(options.cubeSize) : 1 };
}
