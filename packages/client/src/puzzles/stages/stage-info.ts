/** What can be asked of each first stage. Screens read this; it brings no table and no search with it. */

type Band = readonly [lo: number, hi: number];

export interface DifficultyStageInfo {
  /** Whether a slot can be chosen. */
  readonly slots: boolean;
  readonly range: Band;
  /** What is drawn when no steps are chosen. */
  readonly band: Band;
}

/** By variant and stage, in the order in which the dialog offers them. */
const stageInfos = {
  'std/cross': { slots: false, range: [0, 8], band: [4, 6] },
  'std/xcross': { slots: true, range: [0, 10], band: [7, 8] },
  'std/xxcross': { slots: true, range: [0, 13], band: [9, 10] },
  'pseudo/pseudo_cross': { slots: false, range: [0, 8], band: [4, 5] },
  'pseudo/pseudo_xcross': { slots: true, range: [0, 10], band: [7, 8] },
  'pair/cross_pair': { slots: true, range: [0, 9], band: [6, 7] },
  'pair/xcross_pair': { slots: true, range: [0, 11], band: [7, 8] },
  'pseudo_pair/pseudo_cross_pseudo_pair': { slots: true, range: [0, 8], band: [5, 6] },
  'eoline/eo': { slots: false, range: [0, 7], band: [4, 5] },
  'eoline/eoline': { slots: false, range: [0, 9], band: [6, 7] },
  'eo/eo_cross': { slots: false, range: [0, 10], band: [7, 8] },
  '222/block222': { slots: true, range: [0, 8], band: [5, 6] },
} as const satisfies Record<string, DifficultyStageInfo>;

export type DifficultyStageKey = keyof typeof stageInfos;

export const STAGE_INFOS: Readonly<Record<DifficultyStageKey, DifficultyStageInfo>> = Object.freeze(stageInfos);

export function stageKeyOf(variant: string, stage: string): DifficultyStageKey | undefined {
  const key = `${variant}/${stage}`;
  return Object.hasOwn(STAGE_INFOS, key) ? (key as DifficultyStageKey) : undefined;
}

export function getDifficultyStageInfo(variant: string, stage: string): DifficultyStageInfo | undefined {
  const key = stageKeyOf(variant, stage);
  return key && STAGE_INFOS[key];
}

export type SlotMode = 'best' | 'fixed';

/** A depth that no draw would hit, and of which every state is known. */
export interface RareBucket {
  readonly depth: number;
  readonly count: number;
  readonly source: 'cross-top' | 'shipped';
}

/** By stage, number of colours and slot mode. */
const RARE_BUCKETS: ReadonlyMap<string, RareBucket> = new Map([
  ['std/cross|4|best', { depth: 8, count: 591, source: 'cross-top' }],
  ['std/cross|6|best', { depth: 8, count: 40, source: 'cross-top' }],
  ['std/xcross|6|best', { depth: 10, count: 438, source: 'shipped' }],
]);

export const rareBucketOf = (stage: DifficultyStageKey, colourCount: number, mode: SlotMode): RareBucket | undefined =>
  RARE_BUCKETS.get(`${stage}|${colourCount}|${mode}`);
