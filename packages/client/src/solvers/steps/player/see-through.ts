/** Takes a puzzle's plastic away, so that the far stickers show. */
import { Mesh } from 'three';
import { Cube } from '../../../sim/cube/cube.ts';
import { _PANEL_MAT, CORE, CORE_BASIC, setMaterialOpacity } from '../../../sim/render/cube-materials.ts';
import { setCoreMaterialOpacity } from '../../../sim/render/raw-core.ts';
import type { SimModel } from '../../../sim/sim-model.ts';

function setCubeOpacity({ instancedRenderer }: Cube, opacity: number): void {
  for (const material of [CORE, CORE_BASIC, _PANEL_MAT]) setMaterialOpacity(material, opacity);
  setCoreMaterialOpacity(opacity);
  instancedRenderer.setCoreOpacity(opacity);
  instancedRenderer.xray = opacity < 1;
}

/** Gives the function that brings it back, which must be called: all cubes share their materials. */
export function seeThrough(model: SimModel): () => void {
  if (model instanceof Cube) {
    setCubeOpacity(model, 0);
    return () => setCubeOpacity(model, 1);
  }
  const plastic: Mesh[] = [];
  model.traverse((node) => {
    if (node instanceof Mesh && ['body', 'core'].includes(node.userData.simRole)) plastic.push(node);
  });
  // Not `visible`: that would hide the stickers that hang on a piece as well.
  for (const mesh of plastic) mesh.layers.disable(0);
  return () => {
    for (const mesh of plastic) mesh.layers.enable(0);
  };
}
