/** What a country is called on the screen: as cubers call it where that is settled, else as the platform does. */
import type { Language } from '../../base/localized-text.ts';

/**
 * Each row holds a code in capitals, the English and the Chinese name. The capitals matter,
 * because countryDisplayName raises its input to them before the look-up. A row wins over the
 * platform's name for the same code, and the rows from XA on name the WCA's codes for several
 * countries.
 */
const settledNames = [
  ['CN', 'China', '中国'],
  ['US', 'USA', '美国'],
  ['JP', 'Japan', '日本'],
  ['KR', 'Korea', '韩国'],
  ['IN', 'India', '印度'],
  ['DE', 'Germany', '德国'],
  ['FR', 'France', '法国'],
  ['GB', 'UK', '英国'],
  ['IT', 'Italy', '意大利'],
  ['ES', 'Spain', '西班牙'],
  ['PL', 'Poland', '波兰'],
  ['BR', 'Brazil', '巴西'],
  ['CA', 'Canada', '加拿大'],
  ['AU', 'Australia', '澳大利亚'],
  ['MX', 'Mexico', '墨西哥'],
  ['TW', 'Chinese Taipei', '中华台北'],
  ['HK', 'Hong Kong', '中国香港'],
  ['RU', 'Russia', '俄罗斯'],
  ['TR', 'Turkey', '土耳其'],
  ['ID', 'Indonesia', '印度尼西亚'],
  ['NL', 'Netherlands', '荷兰'],
  ['BE', 'Belgium', '比利时'],
  ['SE', 'Sweden', '瑞典'],
  ['NO', 'Norway', '挪威'],
  ['FI', 'Finland', '芬兰'],
  ['DK', 'Denmark', '丹麦'],
  ['CH', 'Switzerland', '瑞士'],
  ['AT', 'Austria', '奥地利'],
  ['CZ', 'Czechia', '捷克'],
  ['SK', 'Slovakia', '斯洛伐克'],
  ['HU', 'Hungary', '匈牙利'],
  ['RO', 'Romania', '罗马尼亚'],
  ['BG', 'Bulgaria', '保加利亚'],
  ['GR', 'Greece', '希腊'],
  ['PT', 'Portugal', '葡萄牙'],
  ['IE', 'Ireland', '爱尔兰'],
  ['NZ', 'New Zealand', '新西兰'],
  ['SG', 'Singapore', '新加坡'],
  ['MY', 'Malaysia', '马来西亚'],
  ['TH', 'Thailand', '泰国'],
  ['VN', 'Vietnam', '越南'],
  ['PH', 'Philippines', '菲律宾'],
  ['AR', 'Argentina', '阿根廷'],
  ['CL', 'Chile', '智利'],
  ['CO', 'Colombia', '哥伦比亚'],
  ['PE', 'Peru', '秘鲁'],
  ['ZA', 'South Africa', '南非'],
  ['EG', 'Egypt', '埃及'],
  ['AE', 'UAE', '阿联酋'],
  ['SA', 'Saudi Arabia', '沙特'],
  ['IL', 'Israel', '以色列'],
  ['IR', 'Iran', '伊朗'],
  ['PK', 'Pakistan', '巴基斯坦'],
  ['BD', 'Bangladesh', '孟加拉国'],
  ['LK', 'Sri Lanka', '斯里兰卡'],
  ['NP', 'Nepal', '尼泊尔'],
  ['UA', 'Ukraine', '乌克兰'],
  ['BY', 'Belarus', '白俄罗斯'],
  ['EE', 'Estonia', '爱沙尼亚'],
  ['LV', 'Latvia', '拉脱维亚'],
  ['LT', 'Lithuania', '立陶宛'],
  ['XA', 'Multiple (Asia)', '亚洲多地'],
  ['XE', 'Multiple (Europe)', '欧洲多地'],
  ['XF', 'Multiple (Africa)', '非洲多地'],
  ['XN', 'Multiple (N. America)', '北美多地'],
  ['XO', 'Multiple (Oceania)', '大洋洲多地'],
  ['XS', 'Multiple (S. America)', '南美多地'],
  ['XM', 'Multiple Continents', '多大洲'],
  ['XW', 'World', '全球'],
] as const;

/**
 * Typed by plain strings, so that a text outside the listed codes can be looked up too.
 */
const COUNTRY_NAMES_EN = new Map<string, string>(settledNames.map(([code, en]) => [code, en]));
const COUNTRY_NAMES_ZH = new Map<string, string>(settledNames.map(([code, , zh]) => [code, zh]));

/**
 * One formatter for each language, built when a name first needs it and then reused. If building
 * it throws, nothing is stored and the next call tries again.
 */
const regionNames: { [Of in Language]?: Intl.DisplayNames } = {};

/**
 * Both steps stay inside the try: the constructor fails where the platform lacks it, and "of"
 * throws a RangeError for a malformed code such as "" or "TOSTRING".
 */
function platformName(code: string, language: Language): string | undefined {
  try {
    regionNames[language] ??= new Intl.DisplayNames(language === 'zh' ? 'zh-CN' : 'en', { type: 'region' });
    return regionNames[language].of(code);
  } catch {
    // An old web view has no such names, and a text that is no code has none anywhere.
    return undefined;
  }
}

/**
 * Takes a code in either case. "tw" is settled as "Chinese Taipei", "is" gets "Iceland" from the
 * platform, and "toString", which neither knows, comes back as "TOSTRING".
 */
export function countryDisplayName(iso2: string, isChinese: boolean): string {
  const code = iso2.toUpperCase();
  const settled = (isChinese ? COUNTRY_NAMES_ZH : COUNTRY_NAMES_EN).get(code);
  return settled ?? platformName(code, isChinese ? 'zh' : 'en') ?? code;
}
