/*
 * Shows one or two colour letters as swatches that read as a single image. Letters are checked
 * first, then looked up for their names and, through their faces, for their paint.
 */
import { COLOR_LETTER_TO_FACE, COLOR_NAMES, DEFAULT_FACE_COLORS, isColorLetter } from '../../base/cube-colors.ts';
import { type Localize, localizer } from '../../base/localized-text.ts';
import './cube-color-chip.css';

export interface CubeColorChipProps {
  /** One or two colour letters; with anything else there is no chip. */
  colors: string | readonly string[];
  title?: string | undefined;
  className?: string;
  /**
   * Keyed by face, not by colour letter.
   */
  faceColors?: Readonly<Record<string, string>>;
  localize?: Localize;
}

export function CubeColorChip(props: CubeColorChipProps) {
  const { className = '', faceColors = DEFAULT_FACE_COLORS, localize = localizer('en') } = props;
  // Spreading makes both forms alike: "ab" and ["a", "b"] each give two letters.
  const letters = [...props.colors];
  // The lookups below rely on this check.
  if (letters.length < 1 || letters.length > 2 || !letters.every(isColorLetter)) return null;
  const title = props.title ?? letters.map((letter) => localize(COLOR_NAMES[letter])).join(' ');
  return (
    <span className={`ccc-chip ${className}`} role="img" aria-label={title} title={title}>
      {letters.map((letter, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a swatch is its place.
        <span key={index} style={{ background: faceColors[COLOR_LETTER_TO_FACE[letter]] }} />
      ))}
    </span>
  );
}
