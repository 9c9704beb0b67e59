/** Puts a world on the page. It is drawn when it has changed, and at rest it asks for no frames at all. */
import { Cube } from '../cube/cube.ts';
import { SimController } from '../gestures/sim-controller.ts';
import type { ViewRotation } from '../gestures/view-rotation.ts';
import type { InstancedRenderer } from '../render/instanced-renderer.ts';
import type { SimModel } from '../sim-model.ts';
import { CanvasRenderer } from './canvas-renderer.ts';
import type { PuzzleKind } from './puzzle-kinds.ts';
import { SimWorld } from './sim-world.ts';

export interface MountSimWorldOptions {
  /** Takes the canvas, and gives it its size. */
  host: HTMLElement;
  puzzle?: PuzzleKind;
  /** Gives the world a controller. The caller feeds it. */
  interactive?: boolean;
  faceHints?: boolean;
  perspective?: number;
  sceneRot?: ViewRotation;
  pixelRatioCap?: number;
  /** Asked on every frame, which keeps the frames coming; true draws. */
  onFrame?: (world: SimWorld, elapsedMs: number) => boolean;
  onRendered?: (world: SimWorld) => void;
  /** The system may take the graphics context away, and may give it back. */
  onContextChange?: (isUsable: boolean) => void;
  measure?: (host: HTMLElement) => { width: number; height: number };
  createWorld?: () => SimWorld;
}

export interface SimWorldHandle {
  readonly world: SimWorld;
  readonly renderer: CanvasRenderer;
  invalidate(): void;
  dispose(): void;
}

const positiveOr = (value: number, fallback: number): number =>
  Number.isFinite(value) && value > 0 ? value : fallback;

/** Coarse screens are drawn twice as fine. */
export const resolveRenderPixelRatio = (deviceRatio: number, cap: number): number =>
  Math.min(positiveOr(cap, 2), Math.max(positiveOr(deviceRatio, 1), 2));

/** Blends the hint stickers of an NxN cube towards the page's colour. */
export function syncSimHintBackdrop(kind: PuzzleKind, model: SimModel, color: string): InstancedRenderer | undefined {
  if (typeof kind !== 'number' || !color.trim() || !(model instanceof Cube)) return undefined;
  model.instancedRenderer.setHintBackdrop(color.trim());
  return model.instancedRenderer;
}

/** Gives the function that stops it. */
function drawWhenDirty(world: SimWorld, renderer: CanvasRenderer, options: MountSimWorldOptions): () => void {
  let request: number | undefined;
  let lastMs = 0;
  let synced: { model: SimModel; color: string } | undefined;

  function draw(): void {
    const color = getComputedStyle(options.host).getPropertyValue('--background');
    if (synced?.model !== world.cube || synced.color !== color)
      syncSimHintBackdrop(world.puzzleKind, world.cube, color);
    synced = { model: world.cube, color };
    world.layeredCube?.updateLogoTransform();
    renderer.remember(world.scene);
    renderer.render(world.scene, world.camera);
    options.onRendered?.(world);
    world.dirty = false;
  }

  function frame(nowMs: number): void {
    // Asked for first, and given up only after a frame with nothing to draw: a turn then gets every frame.
    request = requestAnimationFrame(frame);
    const elapsedMs = Math.max(0, nowMs - lastMs);
    lastMs = nowMs;
    if (options.onFrame?.(world, elapsedMs)) world.dirty = true;
    if (options.faceHints && world.faceHints.tick(elapsedMs, world.camera)) world.dirty = true;
    if (world.dirty) draw();
    else if (!options.onFrame) sleep();
  }

  function sleep(): void {
    if (request !== undefined) cancelAnimationFrame(request);
    request = undefined;
  }

  world.onDirty = () => {
    if (request !== undefined) return;
    lastMs = performance.now();
    request = requestAnimationFrame(frame);
  };
  world.dirty = true;
  return () => {
    world.onDirty = undefined;
    sleep();
  };
}

function watchTheme(onChange: () => void): () => void {
  const attributes = new MutationObserver(onChange);
  attributes.observe(document.documentElement, { attributeFilter: ['data-theme', 'data-palette', 'data-contrast'] });
  const darkScheme = matchMedia('(prefers-color-scheme: dark)');
  darkScheme.addEventListener('change', onChange);
  return () => {
    attributes.disconnect();
    darkScheme.removeEventListener('change', onChange);
  };
}

/** When a step throws, those before it are undone. */
export function mountSimWorld(options: MountSimWorldOptions): SimWorldHandle {
  const { host, measure = () => ({ width: host.clientWidth, height: host.clientHeight }) } = options;
  const cleanUps: (() => void)[] = [];
  function dispose(): void {
    for (const cleanUp of cleanUps.splice(0).reverse()) {
      try {
        cleanUp();
      } catch (error) {
        console.warn('[sim] clean-up failed', error);
      }
    }
  }

  try {
    const world = options.createWorld?.() ?? new SimWorld();
    cleanUps.push(() => world.dispose());
    const invalidate = () => {
      world.dirty = true;
    };
    if (options.interactive) world.controller = new SimController(world);
    cleanUps.push(() => world.controller?.stop());
    world.perspective = options.perspective ?? world.perspective;
    world.setPuzzle(options.puzzle ?? world.puzzleKind);
    if (options.faceHints) world.faceHints.show();
    if (options.sceneRot) world.setViewRotation(options.sceneRot);

    const renderer = new CanvasRenderer(resolveRenderPixelRatio(devicePixelRatio, options.pixelRatioCap ?? 2));
    cleanUps.push(() => renderer.release());
    const canvas = host.appendChild(renderer.domElement);
    canvas.style.touchAction = 'none';
    const listening = new AbortController();
    cleanUps.push(() => listening.abort());
    for (const type of ['webglcontextlost', 'webglcontextrestored']) {
      const tell = () => {
        invalidate();
        options.onContextChange?.(type === 'webglcontextrestored');
      };
      canvas.addEventListener(type, tell, { signal: listening.signal });
    }

    let isSized = false;
    const fit = () => {
      const { width, height } = measure(host);
      if (width <= 0 || height <= 0 || (isSized && width === world.width && height === world.height)) return;
      isSized = true;
      Object.assign(world, { width, height });
      world.resize();
      renderer.setSize(width, height);
    };
    fit();
    const sizes = new ResizeObserver(fit);
    sizes.observe(host);
    cleanUps.push(() => sizes.disconnect(), watchTheme(invalidate), drawWhenDirty(world, renderer, options));
    return { world, renderer, invalidate, dispose };
  } catch (error) {
    dispose();
    throw error;
  }
}
