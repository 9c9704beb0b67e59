/** A cube of any size as SVG text: in perspective, from above, or in one of three flat views. */

import { COMPACT_LAYOUTS, drawCompactView } from './compact-views.ts';
import { type GivenCubeImageOptions, withDefaults } from './options.ts';
import { composeCubeImageSvg } from './projected-views.ts';
import { parseCubeImageQuery } from './query.ts';
import { colorCube } from './sticker-colors.ts';

/** Takes options or a query text. Throws for an unknown mask, a move like "1R" and a broken escape in a query. */
export function renderCubeImage(given: GivenCubeImageOptions | string = {}): string {
  const cube = colorCube(withDefaults(typeof given === 'string' ? parseCubeImageQuery(given) : given));
  const layoutOf = COMPACT_LAYOUTS.get(cube.view);
  return layoutOf ? drawCompactView(cube, layoutOf(cube.cubeSize)) : composeCubeImageSvg(cube);
}
