/** The end without what it shares with the start. */
export function competitionDates(start: string, end: string): string {
  if (!end || end === start) return start;
  const shared = [8, 5].find((length) => start.slice(0, length) === end.slice(0, length)) ?? 0;
  return `${start}~${end.slice(shared)}`;
}
