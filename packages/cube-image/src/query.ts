/** Options written as the query of an address: "pzl=4&view=plan&stage=oll&case=R U R'". */

import { type ColorScheme, CUBE_IMAGE_SCHEME, cubeImageColor, expandLetterRuns, KNOWN_COLORS } from './colors.ts';
import { perFace } from './cube-faces.ts';
import type { GivenCubeImageOptions } from './options.ts';
import type { PlanSimplify } from './plan-simplification.ts';
import type { ViewportRotation } from './projection.ts';

/** A 0 counts as no number. */
const wholeNumber = (value: string, fallback: number) => Number.parseInt(value, 10) || fallback;
/**
 * Any other text is on, "false" included.
 */
const isOn = (value: string) => value !== '' && value !== '0';

/**
 * The order is kept, since turns about different axes do not commute. An axis without digits is
 * skipped: "y45x-34z" gives [1, 45] and [0, -34]. An empty value gives no rotation at all.
 */
function readRotations(value: string): ViewportRotation[] {
  return Array.from(value.matchAll(/([xyz])(-?\d{1,3})/g), ([, axis, degrees]) => [
    axis === 'x' ? 0 : axis === 'y' ? 1 : 2,
    Number(degrees),
  ]);
}

/**
 * One comma switches the whole value from letters to colour names or codes. A letter that is not
 * known becomes black, so the stickers after it keep their places.
 */
function readColors(value: string): string[] {
  if (value.includes(',')) return value.split(',').map(cubeImageColor);
  return expandLetterRuns(value).map((letter) => KNOWN_COLORS.get(letter) ?? 'black');
}

/**
 * With fewer than six colours the whole scheme falls back, not just the faces that lack one; a
 * seventh colour is ignored.
 */
function readScheme(value: string): ColorScheme {
  const colors = readColors(value);
  return colors.length < 6 ? CUBE_IMAGE_SCHEME : perFace((face) => colors[face]!);
}

type KeyReaders<T> = Readonly<Record<string, (value: string) => T>>;

/**
 * Each reader returns the fields it sets: `size` sets two, and `ac=t` none, which leaves the
 * default in force. Because 0 counts as no number, `co=0` means an opacity of 100.
 */
const OPTION_KEYS: KeyReaders<GivenCubeImageOptions> = {
  pzl: (value) => ({ cubeSize: wholeNumber(value, 3) }),
  size: (value) => ({ width: wholeNumber(value, 250), height: wholeNumber(value, 250) }),
  view: (view) => ({ view }),
  stage: (mask) => ({ mask }),
  ngs: (value) => ({ hideGreySides: isOn(value) }),
  r: (value) => ({ viewportRotations: readRotations(value) }),
  alg: (algorithm) => ({ algorithm }),
  case: (value) => ({ case: value }),
  fc: (value) => ({ stickerColors: readColors(value) }),
  sch: (value) => ({ colorScheme: readScheme(value) }),
  bg: (backgroundColor) => ({ backgroundColor }),
  cc: (cubeColor) => ({ cubeColor }),
  co: (value) => ({ cubeOpacity: wholeNumber(value, 100) }),
  fo: (value) => ({ stickerOpacity: wholeNumber(value, 100) }),
  dist: (value) => ({ dist: wholeNumber(value, 5) }),
  arw: (arrows) => ({ arrows }),
  fd: (value) => ({ facelets: expandLetterRuns(value) }),
  ac: (value) => (value === 't' ? {} : { defaultArrowColor: cubeImageColor(value) }),
};

const PLAN_KEYS: KeyReaders<PlanSimplify> = {
  psr: (side) => ({ side }),
  pur: (up) => ({ up }),
  psy: (value) => ({ showYellow: isOn(value) }),
  pfs: (forceShow) => ({ forceShow }),
  pfh: (forceHide) => ({ forceHide }),
};

/**
 * Goes through the readers, not the query, so unknown keys drop out. A key with an empty value is
 * still read: "pzl=" gives 3.
 */
function readKeys<T extends object>(values: ReadonlyMap<string, string>, readers: KeyReaders<T>): T {
  const fields = {} as T;
  for (const [key, read] of Object.entries(readers)) {
    const value = values.get(key);
    if (value !== undefined) Object.assign(fields, read(value));
  }
  return fields;
}

/** Split by hand: `URLSearchParams` would read "+" as a blank and let a broken escape pass. */
export function parseCubeImageQuery(text: string): GivenCubeImageOptions {
  // A repeated key keeps its last value.
  const values = new Map<string, string>();
  for (const part of text.slice(text.indexOf('?') + 1).split('&')) {
    // Splitting comes before decoding, so "=" and "&" inside a value must be escaped, as in
    // "pfs=side%3D1%26up%3D5". Text after a second bare "=" is lost.
    const [key = '', value = ''] = part.split('=');
    values.set(decodeURIComponent(key), decodeURIComponent(value));
  }
  const options = readKeys(values, OPTION_KEYS);
  const planSimplify = readKeys(values, PLAN_KEYS);
  if (Object.keys(planSimplify).length > 0) options.planSimplify = planSimplify;
  if (options.view !== 'trans') return options;
  // Order matters: the two defaults precede the given options and yield to them, while `view`
  // comes last to clear "trans", which leaves the default view.
  return { cubeColor: 'silver', cubeOpacity: 50, ...options, view: undefined };
}
