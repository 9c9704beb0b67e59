/**
 * Draws the states of a puzzle by recolouring a picture template.
 *
 * The template is cut once at the fills of its stickers, so that drawing is one look-up for each sticker and needs no
 * document. What is drawn goes into a page beside other pictures: it has no ids, style rules or size of its own.
 */
import type { KPattern, KPuzzle } from '../model/kpuzzle.ts';

/** The start of a sticker's element, or of a copy's, up to its fill; then that fill. */
const stickerFill = /(<\w+ [^>]*?\b(?:id|data-copy-id)="(\w+)-l(\d+)-o(\d+)"[^>]*?style="fill: )([^"]*)/g;

const withoutNames = (text: string) => text.replace(/ (?:id|data-copy-id|class)="[^"]*"/g, '');

/** How wide the outlines of a generated net are drawn: its own are made for a picture several times as large. */
const netOutline = 2.5;

/** A generated net lies on a canvas of one size for all puzzles, and gets its outlines from a style rule. */
function croppedNet(svg: string): string {
  const [xs, ys]: [number[], number[]] = [[], []];
  const rounded = svg.replace(/<style.*?<\/style>/s, '').replace(/points="([^"]*)"/g, (_, list: string) => {
    const numbers = list
      .trim()
      .split(' ')
      .map((text) => Math.round(Number(text) * 10) / 10);
    for (const [i, value] of numbers.entries()) (i % 2 === 0 ? xs : ys).push(value);
    return `points="${numbers.join(' ')}"`;
  });
  const [[x, width], [y, height]] = [extent(xs), extent(ys)];
  const outlines = `stroke="#000" stroke-width="${netOutline}" stroke-linejoin="round"`;
  return rounded.replace(
    /<svg[^>]*>/,
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${width} ${height}" ${outlines}>`,
  );
}

function extent(values: readonly number[]): [start: number, length: number] {
  const start = Math.floor(values.reduce((a, b) => Math.min(a, b)) - 2 * netOutline);
  return [start, Math.ceil(values.reduce((a, b) => Math.max(a, b)) + 2 * netOutline) - start];
}

/** Titles would show as tooltips, and hint stickers only crowd a small picture. */
function forPage(template: string): string {
  const bare = template.replace(/<title>.*?<\/title>|<g class="hint-facelet".*?<\/g>/gs, '');
  return (bare.includes('<style') ? croppedNet(bare) : bare).replace(
    /<svg([^>]*)>/,
    (_, attributes: string) =>
      `<svg width="100%" height="100%"${attributes.replace(/ (?:width|height)="[^"]*"/g, '')}>`,
  );
}

export function templatePainter(kpuzzle: KPuzzle, template: string): (pattern: KPattern) => string {
  const svg = forPage(template);
  /** By orbit, piece and orientation. */
  const solvedFills = new Map(kpuzzle.definition.orbits.map(({ orbitName }) => [orbitName, [] as string[][]]));
  let end = 0;
  const places = Array.from(svg.matchAll(stickerFill), (match) => {
    const [whole, opening, orbitName, slotText, sideText, fill] = match;
    const [slot, side] = [Number(slotText), Number(sideText)];
    const fills = solvedFills.get(orbitName!)!;
    fills[slot] ??= [];
    fills[slot][side] = fill!;
    const before = withoutNames(svg.slice(end, match.index) + opening);
    end = match.index + whole.length;
    return { before, orbit: kpuzzle.lookupOrbitDefinition(orbitName!)!, fills, slot, side };
  });
  const rest = withoutNames(svg.slice(end));

  return ({ patternData }) => {
    let text = '';
    for (const { before, orbit, fills, slot, side } of places) {
      const { pieces, orientation } = patternData[orbit.orbitName]!;
      const sides = orbit.numOrientations;
      text += before + fills[pieces[slot]!]![(side - orientation[slot]! + sides) % sides];
    }
    return text + rest;
  };
}
