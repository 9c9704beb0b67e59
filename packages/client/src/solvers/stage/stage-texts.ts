/** The words of the stage solver. */
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import type { SolverMethod } from './stage-methods.ts';

/**
 * English stands at index 0 and Chinese at index 1, and both readers of these pairs pick by that
 * number. A pair written the other way round still compiles and shows each reader the wrong
 * language.
 */
type Pair = readonly [en: string, zh: string];

/**
 * `satisfies` checks that each entry is a pair, yet keeps the exact keys for `keyof typeof words`
 * below. Annotating the constant as a `Record<string, Pair>` would widen the keys to `string`, and
 * a misspelt text name would no longer be a compile error. Spaces at the start or end of a text
 * belong to it, as they part it from its neighbour.
 */
const words = {
  method: ['Method', '方法'],
  stage: ['Stage', '阶段'],
  slot: ['Slot', '槽位'],
  freePair: ['Free Pair', '基态'],
  automatic: ['Best', '最优'],
  best: ['best', '最优'],
  leftLast: ['Left last (unsolved)', '留到最后(未解)'],
  fixedSlots: ['Fixed solved slots', '已解固定槽(槽位)'],
  pairInHand: ['Free pair (基态)', '基态(正在配的自由对)'],
  settings: ['Solver settings', '求解设置'],
  previous: ['Previous scramble', '上一个打乱'],
  next: ['Next scramble', '下一个打乱'],
  clickToSolve: [' · click to solve', ' · 点击求解'],
  solving: ['Solving…', '求解中…'],
  faces: ['faces', '视角'],
  stop: ['Stop', '终止'],
  searchingBest: ['Searching…', '搜索最优解…'],
  searchingMore: ['Searching…', '搜索中…'],
  noneRestricted: [
    'No solution under this move restriction (within the depth cap)',
    '该转动限制下无解(或超出深度上限)',
  ],
  notInDr: ['This view is not in DR, so HTR does not apply', '该视角未处于 DR,HTR 不适用'],
  noFinish: ['This view is not in HTR, so HTR-finish does not apply', '该视角未处于 HTR,HTR 收尾不适用'],
  noFloppy: ['This view is not in HTR, so Floppy Reduction does not apply', '该视角未处于 HTR,Floppy 还原不适用'],
  unreadable: ['Unable to read this scramble', '无法识别该打乱'],
  solved: ['Already solved (0 moves)', '该视角已解(0 步)'],
  grip: ['Toggle y pre-rotation', '切换 y 预转体'],
  gripTitle: [
    'Toggle pre-rotation: y → y2 → y′ → none (same solve, different grip)',
    '切换预转体:y → y2 → y′ → 无(换个朝向做同一套公式)',
  ],
  solution: ['Solution', '解法'],
  moveLimit: ['Move limit', '步数上限'],
  optimal: ['Opt', '最优'],
  countLimit: ['Count limit', '数量上限'],
  unlimited: ['∞', '无上限'],
  info: ['Solver info', '求解器信息'],
  allowedMoves: ['Allowed moves', '转动限制'],
  oneFace: [' (one face)', '(限单面)'],
  limited: ['limited', '已限制'],
  all: ['All', '全选'],
  undecided: [
    '⋯ = restriction too broad to resolve within budget here; narrow it (esp. fewer wide/slice/rotation) for an exact result',
    '⋯ = 该格限制过宽,未在预算内算出;缩小范围(尤其少选宽/中层/旋转)可得精确解',
  ],
  initFailed: ['Init failed', '初始化失败'],
  retry: ['Retry', '重试'],
  preparingXCross: ['Preparing XCross table…', '准备 XCross 数据表…'],
  loadingSolver: ['Loading solver + tables (first time only)…', '加载求解器与数据表(仅首次)…'],
  readingCache: ['Reading cached table…', '正在读取缓存…'],
  tableReady: ['Table ready, loading…', '数据表已就绪，正在装载…'],
  onlyDownloading: ['Generation unavailable, downloading…', '现场生成不可用，继续下载…'],
  onlyGenerating: ['Download unavailable, generating…', '下载不可用，继续现场生成…'],
  racing: ['Downloading and generating; using the first ready table…', '下载与现场生成同时进行，完成后自动选用…'],
  download: ['Download', '下载'],
  verifying: ['verifying · ', '校验中 · '],
  stillPreparing: ['Still preparing tables…', '仍在准备数据表…'],
  engine: ['Engine', '引擎'],
  engineName: ['WebAssembly solver', 'WebAssembly 求解器'],
  sixViewTime: ['6-face total', '6 视角总耗时'],
  listTime: ['This enumeration', '当前解法枚举'],
  copyEach: ['one copy per worker', '每路 worker 各装一份'],
  tablesNote: [
    'The pt_ tables are pruning tables, computed beforehand by breadth-first search; they are downloaded compressed and expanded into the solver’s memory. Move tables (mt_) are always generated on the fly and never downloaded.',
    'pt_ 表是预先用广度优先搜索算好的剪枝表，压缩下载后展开到求解器的内存中；转动表（mt_）总是现场生成，从不下载。',
  ],
} satisfies Record<string, Pair>;

/**
 * Takes one side of every pair under the same key: side 0 turns `method` into "Method", side 1
 * into "方法". `Object.fromEntries` forgets which keys it was given, so the cast restores them; it
 * holds because the entries are mapped one to one, with none dropped or renamed.
 */
const inLanguage = (side: 0 | 1) =>
  Object.fromEntries(Object.entries(words).map(([key, pair]) => [key, pair[side]])) as Record<
    keyof typeof words,
    string
  >;

/**
 * Both halves are built once, when the module loads, so reading a text is a plain property lookup.
 * Callers index by language first, so each function below needs its twin in the other half, with
 * the same name and parameters. Plain words belong in the table above, where a pair fills both
 * halves at once; only texts with values in them are written out here.
 */
export const stageTexts = {
  en: {
    ...inLanguage(0),
    allowed: (move: string) => `${move} allowed (click to forbid)`,
    forbidden: (move: string) => `${move} forbidden (click to allow)`,
    // Only a count of exactly 1 takes the singular: 1 gives "1 table", while 0 and 2 give "0
    // tables" and "2 tables". The size is put in as it comes, so the caller must have formatted
    // it, unit included.
    tableTotal: (count: number, size: string) => `${count} ${count === 1 ? 'table' : 'tables'} ≈ ${size}`,
    // Opens with its own separator, so it can be appended straight to another text: 4 gives " ·
    // one copy per worker × 4".
    copies: (workers: number) => ` · one copy per worker × ${workers}`,
    // A string is accepted too and is inserted unchanged, so a caller can pass a text where it has
    // no number; 4 gives "4-way".
    ways: (workers: number | string) => `${workers}-way`,
    pruningTables: (count: number, size: string) => `Pruning tables: ${count} ≈ ${size}`,
  },
  zh: {
    ...inLanguage(1),
    allowed: (move: string) => `允许 ${move}(点击禁用)`,
    forbidden: (move: string) => `已禁用 ${move}(点击允许)`,
    // The Chinese noun has one form for every count, so this needs no branch like the English one.
    tableTotal: (count: number, size: string) => `共 ${count} 张表 ≈ ${size}`,
    copies: (workers: number) => ` · ${workers} 路并行各一份`,
    ways: (workers: number | string) => `${workers} 路并行`,
    pruningTables: (count: number, size: string) => `剪枝表 ${count} 张 ≈ ${size}`,
  },
};

/**
 * Only conditional methods have an entry. For any other method the lookup gives `undefined`, which
 * the caller has to treat as having no note.
 */
export const conditionalNotes: Partial<Record<SolverMethod, LocalizedText>> = {
  htr: {
    en: 'HTR is conditional: a view shows its optimal DR→HTR move count only when it is already in DR; otherwise it shows -.',
    zh: 'HTR 为条件式阶段:仅当该视角已处于 DR 时给出 DR→HTR 最优步数,否则显示 -。',
  },
  htr2: {
    en: 'HTR-finish is conditional: a view shows its optimal HTR→solved move count only when it is already in HTR; otherwise it shows -.',
    zh: 'HTR 收尾为条件式阶段:仅当该视角已处于 HTR 时给出 HTR→还原最优步数,否则显示 -。',
  },
  fr: {
    en: 'Floppy Reduction is conditional: a view shows its optimal HTR→FR move count only when it is already in HTR; otherwise it shows -.',
    zh: 'Floppy 还原为条件式阶段:仅当该视角已处于 HTR 时给出 HTR→FR 最优步数,否则显示 -。',
  },
};

/** What follows the letter of the view's face, by stage. */
const viewGoals: Readonly<Record<string, Pair>> = {
  fbsquare: ['-bottom 1x2x2 square', ' 底 1x2x2 方块'],
  rouxs1: ['-bottom 1x2x3 block', ' 底 1x2x3 块'],
  block222: ['-bottom 2x2x2 block', ' 底 2x2x2 块'],
  block223: ['-bottom 2x2x3 block', ' 底 2x2x3 块'],
  f2b: ['-bottom first 2 blocks (F2B)', ' 底双 1x2x3 块(F2B)'],
  eo: ['-bottom EO (all edges oriented)', ' 底 EO(整棱定向)'],
  eoline: ['-bottom EOLine', ' 底 EOLine'],
  daisy: ['-colour Daisy', ' 色小花'],
  first_face: ['-bottom First Face', ' 底面'],
  first_layer: ['-bottom First Layer', ' 底层'],
  dr: ['-axis DR', ' 轴 DR'],
  htr: ['-axis HTR (requires DR on this axis)', ' 轴 HTR(需已处于该轴 DR)'],
  htr2: ['-axis HTR-finish (requires HTR on this axis)', ' 轴 HTR 收尾(需已处于该轴 HTR)'],
  fr: ['-axis Floppy Reduction (requires HTR on this axis)', ' 轴 Floppy 还原(需已处于该轴 HTR)'],
};

/**
 * The face comes first and the goal is joined on without a separator, because each goal brings its
 * own hyphen or space: "D" with `eoline` gives "D-bottom EOLine", or "D 底 EOLine" in Chinese. A
 * stage without an entry is described as a face cross, so a new stage that is something else needs
 * its own line in the table, or it gets that wording without any error.
 */
export const viewDescription = (face: string, stageId: string, language: Language): string =>
  face + (viewGoals[stageId] ?? ['-face cross', ' 面十字'])[language === 'zh' ? 1 : 0];
