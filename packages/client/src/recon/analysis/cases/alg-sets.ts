/** The algorithm sets of the product's server, which can change without a new app. Unknown fields pass through. */
import { isRecord, isText } from '../../../base/value-checks.ts';
import { mobileApiUrl } from '../../../server/addresses.ts';
import { type Fetcher, platformFetcher, requestWithTimeout } from '../../../server/request.ts';

export interface AlgEntry {
  readonly alg: string;
  readonly setup?: string | undefined;
  readonly algHtml?: string;
  readonly tags?: readonly string[];
}

export interface AlgCase {
  readonly name: string;
  /** The moves that make the case. */
  readonly setup?: string;
  readonly standard?: string;
  /** In groups; the first is the main list. */
  readonly algs: readonly (readonly AlgEntry[])[];
}

export interface AlgSet {
  readonly puzzle: string;
  readonly set: string;
  readonly cases: readonly AlgCase[];
}

export interface AlgSetOptions {
  /** Passes every cache on the way. */
  readonly fresh?: boolean;
  readonly fetcher?: Fetcher;
}

const SETS_PATH = '/v1/alg/sets';
/** A reconstruction waits for its sets, and is of use without them. */
const TIMEOUT_MS = 5000;

/** Sets whose meaning changed: older copies must not come out of a cache. */
const REVISIONS: Readonly<Record<string, string>> = Object.freeze({
  'sq1/cs': '2026-08-15-shapes',
  'sq1/ep': '2026-08-31-ep-auf',
  'fto/pf': '2026-08-19-fto-stages',
  'fto/tl': '2026-08-19-fto-stages',
});

/**
 * Names of one-handed cases and the CMLL names they stand for. A name not listed here is looked up
 * as it is, so one that differs from its CMLL case must have an entry, or the merge throws.
 */
const CMLL_NAMES_OF_OH = new Map([
  ['Pi Backslash', 'Pi Down Slash'],
  ['Pi Forward Slash', 'Pi Up Slash'],
  ['U Forward Slash', 'U Up Slash'],
  ['U Backslash', 'U Down Slash'],
  ['U Front Row', 'U Bottom Row'],
  ['U Back Row', 'U Upper Row'],
  ['T Front Row', 'T Bottom Row'],
  ['T Back Row', 'T Top Row'],
  ['Sune Forward Slash', 'Sune Up Slash'],
  ['Sune Backslash', 'Sune Down Slash'],
  ['Antisune Right Bar', 'Anti Sune Right Bar'],
  ['Antisune Columns', 'Anti Sune Columns'],
  ['Antisune Backslash', 'Anti Sune Down Slash'],
  ['Antisune X', 'Anti Sune X'],
  ['Antisune Forward Slash', 'Anti Sune Up Slash'],
  ['Antisune Left Bar', 'Anti Sune Left Bar'],
]);

/**
 * An empty list passes, so a set without cases and a case with an empty group are both valid.
 */
const isListOf = (value: unknown, isItem: (item: unknown) => boolean) => Array.isArray(value) && value.every(isItem);
const isEntry = (value: unknown) => isRecord(value) && isText(value.alg);
const isCase = (value: unknown) =>
  isRecord(value) && isText(value.name) && isListOf(value.algs, (group) => isListOf(group, isEntry));
const isAlgSet = (value: unknown): value is AlgSet =>
  isRecord(value) && isText(value.puzzle) && isText(value.set) && isListOf(value.cases, isCase);

/**
 * Other texts, such as the name of a case, keep their "Rw".
 */
const MOVE_FIELDS = new Set(['setup', 'standard', 'alg', 'algHtml', 'scramble']);

/** "Rw" becomes "r" in every text of moves, however deep it lies. */
function withLowerCaseWideTurns(value: unknown, field = ''): unknown {
  // Items of a list get no field name, so bare texts in a list stay as they are, while records in
  // it are judged by their own keys.
  if (Array.isArray(value)) return value.map((item) => withLowerCaseWideTurns(item));
  if (isRecord(value)) {
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, withLowerCaseWideTurns(inner, key)]));
  }
  if (!isText(value) || !MOVE_FIELDS.has(field)) return value;
  // "Rw2' U" becomes "r2' U".
  return value.replace(/([RLUDFB])w/g, (_, face: string) => face.toLowerCase());
}

/** Equal for algorithms that differ in blanks, and in brackets that repeat or invert nothing. */
const algKey = (alg: string): string => alg.replace(/[↑↓·](?=\s|$)|[)）](?=[\d'])/g, '$&|').replace(/[()（）\s]/g, '');

/**
 * Makes a new entry, and the `Set` keeps "oh" from being listed twice.
 */
const taggedOh = (entry: AlgEntry): AlgEntry => ({ ...entry, tags: [...new Set([...(entry.tags ?? []), 'oh'])] });

/** The one-handed algorithms join the main lists of their cases, tagged "oh". */
export function mergeOhCmll(cmll: AlgSet, oneHanded: AlgSet): AlgSet {
  if (`${cmll.puzzle}/${cmll.set}` !== '3x3/cmll' || `${oneHanded.puzzle}/${oneHanded.set}` !== '3x3/oh-cmll')
    return cmll;
  // A copy, so that replacing cases below leaves the given set as it was.
  const cases = [...cmll.cases];
  for (const { name, setup, algs } of oneHanded.cases) {
    const place = cases.findIndex((known) => known.name === (CMLL_NAMES_OF_OH.get(name) ?? name));
    const target = cases[place];
    // Unlike a one-handed set that fails to load, an unknown name makes the whole CMLL request
    // fail.
    if (!target) throw new Error(`OH CMLL source case has no canonical target: ${name}`);
    const main = [...(target.algs[0] ?? [])];
    // All one-handed groups go into the one main list. A known algorithm keeps its place, text and
    // set-up and only gains the tag; a new one goes to the end, with the set-up of its case if it
    // has none of its own.
    for (const entry of algs.flat()) {
      // The key marks a bracket that is repeated or inverted: "(R U)2" gives "RU|2" but "R U2"
      // gives "RU2", while "(R U)F" and "R U F" both give "RUF".
      const same = main.findIndex(({ alg }) => algKey(alg) === algKey(entry.alg));
      if (same >= 0) main[same] = taggedOh(main[same]!);
      else main.push(taggedOh({ ...entry, setup: entry.setup ?? setup }));
    }
    // Written back at once, so another one-handed case with the same target builds on this result.
    cases[place] = { ...target, algs: [main, ...target.algs.slice(1)] };
  }
  return { ...cmll, cases };
}

function withSkewbSetup(algCase: AlgCase): AlgCase {
  // Takes the first algorithm of any group, or `standard` if there is none or its text is empty.
  // With no moves in either, the case is returned unchanged.
  const tokens = (algCase.algs.flat()[0]?.alg || algCase.standard)?.match(/\S+/g);
  // "R1" becomes "R'", "R'" becomes "R", and "y2" becomes "y2'".
  const inverted = (_: string, letters: string, digits: string, prime: string) =>
    `${letters}${digits === '1' ? '' : digits}${prime ? '' : "'"}`;
  // The order is reversed and each turn inverted; a token of another form, such as "[x]", only
  // changes its place.
  const setup = tokens?.reverse().map((token) => token.replace(/^([A-Za-z]+)(\d*)('?)$/, inverted));
  return setup ? { ...algCase, setup: setup.join(' ') } : algCase;
}

function addressOf(puzzle: string, set: string, fresh: boolean | undefined): string {
  const revision = REVISIONS[`${puzzle}/${set}`];
  // A missing revision or `fresh` spreads to nothing. The time in `_` makes the address differ
  // from earlier ones, so a cache has no copy under it.
  const query = new URLSearchParams({ ...(revision && { v: revision }), ...(fresh && { _: `${Date.now()}` }) });
  // With an empty query only a "?" is left at the end, and it is cut off.
  const path = `${SETS_PATH}/${encodeURIComponent(puzzle)}/${encodeURIComponent(set)}${`?${query}`.replace(/\?$/, '')}`;
  return import.meta.env.DEV ? path : mobileApiUrl(path);
}

/**
 * For CMLL the one-handed set is requested first and awaited last, so both load side by side. That
 * inner call asks for "oh-cmll" and therefore does not recurse again.
 */
export async function fetchAlgSet(puzzle: string, set: string, options: AlgSetOptions = {}): Promise<AlgSet> {
  const { fresh, fetcher = platformFetcher } = options;
  // Without the one-handed set there is merely nothing to merge.
  const loadingOneHanded =
    puzzle === '3x3' && set === 'cmll' ? fetchAlgSet(puzzle, 'oh-cmll', options).catch(() => undefined) : undefined;
  const address = addressOf(puzzle, set, fresh);
  const response = await requestWithTimeout(fetcher, address, { cache: 'no-cache', timeoutMs: TIMEOUT_MS });
  // A refused CMLL request rejects here without waiting for the one-handed set, whose own failure
  // is already caught.
  if (!response.ok) throw new Error(`Failed to load alg ${puzzle}/${set}: HTTP ${response.status}`);
  const body: unknown = await response.json();
  if (!isAlgSet(body)) throw new Error(`Failed to load alg ${puzzle}/${set}: invalid server answer`);

  // From here the puzzle named in the answer decides, not the one asked for.
  if (body.puzzle === 'skewb') return { ...body, cases: body.cases.map(withSkewbSetup) };
  if (body.puzzle !== '3x3') return body;
  // The one-handed set went through this same rewriting in its own call, so wide turns are spelled
  // alike when the merge compares algorithms.
  const [loaded, oneHanded] = [withLowerCaseWideTurns(body) as AlgSet, await loadingOneHanded];
  return oneHanded ? mergeOhCmll(loaded, oneHanded) : loaded;
}
