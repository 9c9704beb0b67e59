/*
 * Draws a country's flag as flagKind decides, either as an image or as a span that the imported
 * styles fill in.
 */
import { flagKind } from './flag-kind.ts';
import 'flag-icons/css/flag-icons.min.css';
import './country-flag.css';

export interface CountryFlagProps {
  /** A code, or a country as the WCA names it. */
  iso2: string;
  className?: string | undefined;
  imgClassName?: string | undefined;
  spanClassName?: string | undefined;
}

export function CountryFlag({
  iso2,
  className = '',
  imgClassName = className,
  spanClassName = className,
}: CountryFlagProps) {
  const flag = flagKind(iso2);
  if (flag.kind === 'img') return <img className={`flag-image ${imgClassName}`.trim()} src={flag.src} alt={flag.alt} />;
  const classes = `${flag.className} ${spanClassName}`.trim();
  // Without a label the span gets no role, or a screen reader would meet an image without a name.
  return flag.label ? <span className={classes} role="img" aria-label={flag.label} /> : <span className={classes} />;
}
