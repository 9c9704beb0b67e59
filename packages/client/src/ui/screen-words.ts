/** The texts that the screens after the first one share, along with those of the first. */
import { appWords, dictionaries, type WordTable } from './app-words.ts';

/**
 * Position carries the meaning here: the array counts from 0, while the month numbers handed to
 * the functions in this table count from 1. Sorting the list or adding a leading entry would shift
 * every English month name.
 */
const englishMonths = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
/**
 * Takes a month from 1 to 12 and steps back by one to index the array: 1 reads index 0 and gives
 * "Jan", 12 reads index 11 and gives "Dec". For 0 or 13 the lookup finds nothing, and the empty
 * string keeps the word "undefined" out of the text. The month option below uses this function
 * directly as its English text, and the full date calls it as well.
 */
const englishMonth = (month: number): string => englishMonths[month - 1] ?? '';

/**
 * Keys share one flat namespace with the spread `appWords`. Because the spread comes first, an
 * entry below with the same key would replace the shared text without an error at run time. An
 * entry is a plain string per language, a function where a value must go into the sentence, or an
 * array, as for the weekdays. `satisfies` checks the table against `WordTable` but keeps the
 * narrower inferred type, so the functions keep their own parameter lists instead of being widened
 * to the general one.
 */
const words = {
  ...appWords,

  // Shell, navigation and network state
  version: { en: 'Version', zh: '版本' },
  copied: { en: 'Copied', zh: '已复制' },
  offline: { en: 'Offline', zh: '离线' },
  checking: { en: 'Checking', zh: '检查中' },

  // Account and site links
  accountDetail: {
    en: 'Use the same Tavrinel email or phone as the website. Sign-in opens the secure system browser.',
    zh: '使用与网站相同的 Tavrinel 邮箱或手机号。登录会打开安全的系统浏览器。',
  },
  signIn: { en: 'Sign in', zh: '登录' },
  signingIn: { en: 'Opening sign-in…', zh: '正在打开登录…' },
  signedInAs: { en: 'Signed in as', zh: '当前账号' },
  signOut: { en: 'Sign out of this app', zh: '退出此 App' },
  manageAccount: { en: 'Manage account', zh: '管理账号' },
  deleteAccount: { en: 'Delete account', zh: '注销账号' },
  localDataNotSynced: {
    en: 'Your timer records remain safely on this device. Cloud sync is not enabled yet.',
    zh: '计时记录仍安全保存在本机；云同步尚未开放。',
  },
  fullSite: { en: 'Full website', zh: '完整网站' },
  fullSiteDetail: {
    en: 'Open the complete Tavrinel site when you need tools that are not bundled in the app.',
    zh: '需要 App 尚未内置的工具时，再打开完整 Tavrinel 网站。',
  },
  privacy: { en: 'Privacy policy', zh: '隐私政策' },
  support: { en: 'Support', zh: '联系支持' },

  // Appearance rows
  language: { en: 'Language', zh: '语言' },
  theme: { en: 'Theme', zh: '主题' },
  system: { en: 'System', zh: '跟随系统' },
  light: { en: 'Light', zh: '浅色' },
  dark: { en: 'Dark', zh: '深色' },

  // Data, saving and failures
  corruptDetail: {
    en: 'Tavrinel will not replace invalid data. Import a valid backup to recover.',
    zh: 'Tavrinel 不会覆盖无效数据。请导入有效备份进行恢复。',
  },
  importData: { en: 'Import backup', zh: '导入备份' },
  importConfirm: {
    // The count from the backup comes first and the count it replaces second. Both are plain
    // numbers, so the type checker would not notice a swap, and the question would then misstate
    // what is lost. With 120 and 80 it reads "Import 120 solves and replace the current 80?". The
    // sentence also promises a single undo from Settings, so it has to change together with that
    // behaviour.
    en: (incoming: number, current: number) =>
      `Import ${incoming} solves and replace the current ${current}? You can undo this once from Settings.`,
    // Keeps the parameter order of the English function, so that a caller can pass the same
    // arguments whichever language is chosen. With 120 and 80 it begins "将导入 120 条记录并替换当前 80 条记录".
    zh: (incoming: number, current: number) =>
      `将导入 ${incoming} 条记录并替换当前 ${current} 条记录。可在设置中撤销一次，确定继续吗？`,
  },
  importSuccess: { en: 'Backup imported.', zh: '备份已导入。' },
  importTooLarge: { en: 'This backup is larger than 200 MB and was not opened.', zh: '备份超过 200 MB，未打开。' },
  undoImport: { en: 'Undo last import', zh: '撤销上次导入' },
  undoImportConfirm: { en: 'Restore the data from before the last import?', zh: '恢复到上次导入前的数据吗？' },
  undoImportSuccess: { en: 'Previous data restored.', zh: '已恢复导入前的数据。' },
  exportSuccess: { en: 'Backup prepared.', zh: '备份已准备好。' },
  data: { en: 'Data', zh: '数据' },
  dataCount: { en: 'solves stored on this device', zh: '条记录保存在本机' },

  // Players and battles
  battleOnlineUnavailable: {
    en: 'Online battle is unavailable in this app host.',
    zh: '当前 App 宿主暂不支持联机对战。',
  },
  battleAllFinished: { en: 'Round complete', zh: '本轮完成' },
  battleCopyInvite: { en: 'Copy invite link', zh: '复制邀请链接' },
  battleNamePlaceholder: { en: 'Cuber', zh: '魔友' },
  battleNoScramble: { en: 'Preparing scramble…', zh: '正在准备打乱…' },
  battlePlayer: { en: (player: number) => `Player ${player}`, zh: (player: number) => `玩家 ${player}` },
  battleScanToJoin: { en: 'Scan to join', zh: '扫码加入' },

  // Puzzle and scramble source
  realOption: { en: 'WCA real', zh: 'WCA 真题' },
  randomOption: { en: 'Random state', zh: '随机状态' },
  manualOption: { en: 'Manual input', zh: '手动输入' },
  optimalScramble: { en: 'Optimal scramble', zh: '最优打乱' },
  optimalSignInHint: { en: 'Sign in to use', zh: '登录后可用' },
  autoMarkWcaHint: { en: 'Records the result on that scramble’s public marks', zh: '把成绩记录到该打乱的公开打卡' },

  // Competition-scramble picker
  all: { en: 'All', zh: '全部' },
  competition: { en: 'Competition', zh: '比赛' },
  clearCompetition: { en: 'Clear competition', zh: '清除比赛' },
  searchCompetition: { en: 'Search competition', zh: '搜索比赛' },
  competitionListLoading: { en: 'Loading competitions…', zh: '正在加载比赛…' },
  competitionListFailed: { en: 'Could not load competitions.', zh: '无法加载比赛列表。' },
  competitionScramblesLoading: { en: 'Loading rounds and groups…', zh: '正在加载轮次与组别…' },
  competitionScramblesFailed: {
    en: 'Could not load this competition’s rounds and groups.',
    zh: '无法加载该比赛的轮次与组别。',
  },
  noEventScrambles: {
    en: 'This competition has no scrambles for the current event.',
    zh: '该比赛没有当前项目的打乱。',
  },
  noMatchingCompetitions: { en: 'No matching competitions.', zh: '没有匹配的比赛。' },
  date: { en: 'Date', zh: '日期' },
  round: { en: 'Round', zh: '轮次' },
  group: { en: 'Group', zh: '组别' },
  groupOption: { en: (group: string) => `Group ${group}`, zh: (group: string) => `${group} 组` },
  realScrambleRange: { en: 'Real-scramble range', zh: '真题范围' },

  // Difficulty filter
  difficultyFilter: { en: 'Difficulty filter', zh: '难度过滤' },
  method: { en: 'Method', zh: '方法' },
  stage: { en: 'Stage', zh: '阶段' },
  colorSubset: { en: 'Color subset', zh: '底色子集' },
  stepRange: { en: 'Step range', zh: '步数范围' },
  scrambleLengthRange: { en: 'Scramble length range', zh: '打乱长度范围' },
  merge: { en: 'Merge', zh: '合并' },
  mergeAriaLabel: { en: 'Merge all 3×3-family scrambles', zh: '合并 3×3 全族真题' },
  mergeHelp: {
    en: 'On draws by difficulty from the whole 3×3 family; off uses only this event.',
    zh: '开启后，从整个 3×3 族的真题中按难度取题；关闭后只取当前项目。',
  },
  unindexedCompetition: {
    en: 'This competition is not in the stage-difficulty index yet; Full and Length remain available.',
    zh: '该比赛的阶段难度库尚未更新；整体与打乱长度仍可使用。',
  },

  // Smart cube and scramble verification
  smartCubeConnected: { en: (device: string) => `${device} connected.`, zh: (device: string) => `${device} 已连接。` },
  smartCubeDisconnected: { en: 'Smart cube disconnected.', zh: '智能魔方已断开。' },
  smartCubeError: {
    en: 'Could not connect to the smart cube. Wake it, keep it nearby, and try again.',
    zh: '无法连接智能魔方。请唤醒魔方、保持靠近后重试。',
  },
  scrambleReady: { en: 'Scrambled', zh: '打乱已就绪' },
  scrambleMismatch: { en: 'Doesn’t match', zh: '与打乱不符' },
  scrambleCorrection: { en: 'Back to scramble', zh: '拧回原打乱' },
  scrambleCorrectionCopied: { en: 'Copied the scramble', zh: '已复制原打乱' },
  scrambleCorrectionTitle: {
    en: 'Off the scramble path. These moves lead back to the same scrambled state; the solve still records the original scramble.',
    zh: '拧歪了。这些步骤会从魔方当前状态回到同一个打乱状态；成绩仍记录原打乱。',
  },

  // Statistics column picker
  statsChangeColumn: {
    // The column name goes into the sentence unchanged, so the caller passes it in the form the
    // user should read: "ao5" gives "Change stats column, currently ao5". Nothing here translates
    // or shortens it.
    en: (column: string) => `Change stats column, currently ${column}`,
    // The same column name is inserted here as in English, after a space that sets it apart from
    // the Chinese characters: "ao5" gives "更改统计列，当前 ao5".
    zh: (column: string) => `更改统计列，当前 ${column}`,
  },
  statsCustomPlaceholder: { en: 'Custom ao', zh: '自定义 ao' },
  statsCustomSize: { en: 'Custom ao size', zh: '自定义 ao 大小' },
  replace: { en: 'Replace', zh: '替换' },
  clear: { en: 'Clear', zh: '清除' },

  // Dates and the calendar
  dateRange: { en: 'Date range', zh: '日期范围' },
  dateFrom: { en: 'Start date', zh: '开始日期' },
  dateTo: { en: 'End date', zh: '结束日期' },
  clearDateRange: { en: 'Clear date range', zh: '清除日期范围' },
  calendarClearDate: { en: 'Clear date', zh: '清除日期' },
  calendarChooseDate: { en: 'Choose date', zh: '选择日期' },
  calendarPreviousMonth: { en: 'Previous month', zh: '上个月' },
  calendarNextMonth: { en: 'Next month', zh: '下个月' },
  calendarYear: { en: 'Year', zh: '年份' },
  calendarMonth: { en: 'Month', zh: '月份' },
  calendarToday: { en: 'Today', zh: '今天' },
  calendarMonthOption: { en: englishMonth, zh: (month: number) => `${month}月` },
  calendarDate: {
    // Arguments run year, month, day, although the English text prints the month first: 2024, 3, 9
    // becomes "Mar 9, 2024". The month counts from 1, unlike `Date.getMonth()`, which counts from
    // 0, so a value taken from there needs one added. The day is not padded with a zero. A month
    // outside 1 to 12 leaves the name empty, and the text then starts with a space.
    en: (year: number, month: number, day: number) => `${englishMonth(month)} ${day}, ${year}`,
    // Takes the same three arguments in the same order, which here is also the order of the text:
    // 2024, 3, 9 becomes "2024年3月9日". The month is printed as the number itself, with no table
    // behind it, so it too must count from 1. Both versions work on bare numbers and build no
    // `Date`, so no time zone can move the day.
    zh: (year: number, month: number, day: number) => `${year}年${month}月${day}日`,
  },
  calendarWeekdays: {
    en: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'],
    zh: ['一', '二', '三', '四', '五', '六', '日'],
  },
} satisfies WordTable;

/**
 * Built once, when the module is first loaded, and then shared by whoever imports it. The raw
 * table stays private to the module, so a new text is added to `words` and reaches the screens
 * through this constant, together with the entries spread in from `appWords`.
 */
export const screenCopy = dictionaries(words);
