/** Lays the reconstruction that a person corrected over the computed one, whose times and places it keeps. */
import type { ReconLine, ReconText } from '../analysis/analysis-results.ts';

function splitLine(line: string): { moves: string; label: string } {
  const at = line.lastIndexOf('//');
  return at < 0 ? { moves: line, label: '' } : { moves: line.slice(0, at).trim(), label: line.slice(at + 2).trim() };
}

const isInspection = ({ moves, label }: ReturnType<typeof splitLine>): boolean =>
  /^(insp|inspection|观察)$/i.test(label) && /^.+$/.test(moves);

/** The computed text itself unless the stored lines match its lines one for one, after an inspection at most. */
export function mergeEditedReconText(computed: ReconText, stored: readonly string[] = []): ReconText {
  const texts = stored.map((line) => line.trim()).filter(Boolean);
  if (texts.length === 0) return computed;
  const edited = texts.map(splitLine);
  const hasInspection = edited.length === computed.lines.length + 1 && isInspection(edited[0]!);
  const inspection = hasInspection ? edited.shift()!.moves : computed.inspection;
  if (edited.length !== computed.lines.length || edited.some(({ moves }) => !moves)) return computed;
  const lines = computed.lines.map(({ wasteGroups: _, ...line }, index): ReconLine => {
    const { moves, label } = edited[index]!;
    return { ...line, moves: moves.split(/\s+/), label: label || undefined };
  });
  return { ...computed, inspection, lines, text: texts.join('\n') };
}
