/*
 * Words the state of a simulated round in English and Chinese, for chips, their titles and the
 * attempt cells. Times arrive already formatted, so no unit or precision is decided here. The
 * target text is chosen from the outcome of the projection, while the other texts are looked up by
 * key.
 */
import type { LocalizedText } from '../../base/localized-text.ts';
import type { RoundSimulation, TargetCheck } from './round-simulation.ts';

export const roundStatusTexts: Readonly<Record<RoundSimulation['status'], LocalizedText>> = {
  idle: { en: 'ready', zh: '待开始' },
  running: { en: 'in progress', zh: '进行中' },
  cut: { en: 'cut', zh: '未过关' },
  done: { en: 'final', zh: '完成' },
};

/**
 * The keys "ineligible", "dns" and "overLimit" double as the attempt kinds by which a cell looks
 * up its title, so they must keep the same names and stay plain texts, not functions.
 */
export const roundTexts = {
  attempt: (k: number, attempts: number) => ({
    en: `attempt ${k} of ${attempts}`,
    zh: `第 ${k} 把 / 共 ${attempts} 把`,
  }),
  attempts: {
    en: 'Every attempt of the round; greyed ones no longer count after a missed cutoff',
    zh: '本轮每一把;灰色的把数是未过关后不再计入的',
  },
  cutoff: (time: string, phase: number) => ({
    en: `cutoff ${time} (first ${phase})`,
    zh: `过关线 ${time} (前 ${phase} 把)`,
  }),
  cutoffRule: {
    en: 'One of the first attempts must be strictly better than the cutoff to earn the rest (WCA 9g)',
    zh: '前几把里至少有一把严格快于过关线,才能继续后面的把数(WCA 9g)',
  },
  budget: (time: string) => ({ en: `cumulative left ${time}`, zh: `累计余额 ${time}` }),
  budgetRule: { en: 'Cumulative time limit left for the round (WCA A1a2)', zh: '整轮累计时限剩余额度(WCA A1a2)' },
  newRound: { en: 'new round', zh: '新一轮' },
  ineligible: { en: 'cut — this attempt does not count', zh: '未过关,这把不计入' },
  dns: { en: 'cumulative limit reached — recorded as DNS', zh: '累计时限用尽,记为 DNS' },
  overLimit: { en: 'over the time limit — DNF (WCA A1a4)', zh: '超过时限,记为 DNF(WCA A1a4)' },
} as const;

/**
 * The settled outcomes are tested first, so a needed time is mentioned only while the target is
 * still open. "Each" appears only when more than one attempt remains.
 */
export function targetCheckText(check: TargetCheck, remaining: number, fmt: (ms: number) => string): LocalizedText {
  const target = fmt(check.ms);
  if (check.achieved) return { en: `${target} secured`, zh: `${target} 已锁定` };
  if (check.impossible) return { en: `${target} out of reach`, zh: `${target} 已无望` };
  if (check.needMs === undefined) return { en: `target ${target}`, zh: `目标 ${target}` };
  const need = fmt(check.needMs);
  return remaining > 1
    ? { en: `beat ${target}: need ≤ ${need} each`, zh: `想破 ${target} 需每把 ≤ ${need}` }
    : { en: `beat ${target}: need ≤ ${need}`, zh: `想破 ${target} 需 ≤ ${need}` };
}
