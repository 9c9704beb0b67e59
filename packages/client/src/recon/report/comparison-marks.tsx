/*
 * Small marks for comparing a solve with something else: a chip in the host's language and a
 * signed number with its unit. A value of 3 is shown as "+3"; a negative one brings its own minus,
 * and 0 has no sign and takes the faster style.
 */
import { useContext } from 'react';
import { ReconHostContext } from './recon-host.ts';

const words = {
  optimal: { en: 'Optimal', zh: '最优' },
  optimalHint: { en: 'As short as the reference line', zh: '和参考解法一样短' },
};

export function OptimalChip() {
  const { localize } = useContext(ReconHostContext);
  return (
    <span className="recon-grade" title={localize(words.optimalHint)}>
      {localize(words.optimal)}
    </span>
  );
}

/** More than what it is compared with is slower. */
export const Difference = ({ value, unit = '' }: { value: number; unit?: string }) => (
  <span className={value > 0 ? 'recon-slower' : 'recon-faster'}>{`${value > 0 ? '+' : ''}${value}${unit}`}</span>
);
