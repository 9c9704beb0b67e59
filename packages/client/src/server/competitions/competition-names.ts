/** A competition's name as it is shown: without the words that all of them have, and without a year shown beside it. */

export interface CompetitionNameOptions {
  /** The day it starts, where that stands beside the name. */
  date?: string | undefined;
  explicitNameZh?: string | undefined;
}

const HAN = /[\u3400-\u9fff\uf900-\ufaff]/;

const resolveCompetitionName = (name: string, isChinese: boolean, { explicitNameZh }: CompetitionNameOptions) =>
  (isChinese && explicitNameZh) || name;

/** "WCA" goes only where it is a word: Newcastle has those letters too. */
function normalizeCompetitionName(name: string): string {
  const short = name.replace(/(^|[^a-z])wca(?![a-z]) ?/gi, '$1');
  if (!HAN.test(short)) return short.trim();
  const yearLast = (_: string, year: string, rest: string) => `${rest}${/[a-z0-9]$/i.test(rest) ? ' ' : ''}${year}`;
  return short
    .replaceAll('魔方', '')
    .replace(/^(\d{4})年?(.+)$/s, yearLast)
    .trim();
}

function stripCompetitionYear(name: string, date = ''): string {
  const year = /^\d{4}/.exec(date.trim())?.[0];
  if (!year) return name;
  return (
    name
      .replace(new RegExp(`${year}$`), '')
      .replace(new RegExp(`^${year}\\s*年?`), '')
      .trim() || name
  );
}

export const formatCompetitionName = (name: string, isChinese: boolean, options: CompetitionNameOptions = {}): string =>
  name &&
  stripCompetitionYear(normalizeCompetitionName(resolveCompetitionName(name, isChinese, options)), options.date);
