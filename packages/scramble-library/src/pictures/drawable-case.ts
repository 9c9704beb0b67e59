import { SVG } from '../drawing.ts';
import type { CaseImage } from '../registry.ts';

/** A case's picture is drawn into the drawing that it is given; without one its data are returned. */
export const drawableCase =
  <Data>(dataOf: (caseIndex: number) => Data, draw: (data: Data) => SVG): CaseImage =>
  (caseIndex, target) => {
    const data = dataOf(caseIndex);
    if (!(target instanceof SVG)) return data;
    target.addElem(draw(data).renderGroup(0, 0, target.width, target.height));
    return undefined;
  };
