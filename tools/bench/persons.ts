/** What the worker of the persons index does, with 300,000 made-up people. */
import { gzipSync } from 'node:zlib';
import { loadPersonsIndex, scanPersonsIndex } from '@tavrinel/client/account/persons/index-rows.ts';
import { type Figure, medianOf, timed } from './bench.ts';

export async function personsBench(): Promise<Figure[]> {
  // Row 1 is called "Made-up 63z", as 7919 is 63z in base 36. Every fourth row, from row 0 on,
  // also has a name in brackets. The ids repeat after 100 rows.
  const rows = Array.from({ length: 300_000 }, (_, row) => [
    `2099MADE${String(row % 100).padStart(2, '0')}`,
    `Made-up ${(row * 7919).toString(36)}${row % 4 ? '' : ' (虚构选手)'}`,
    'CN',
  ]);
  // The loader takes an address, so the zipped rows are packed into a data URL and need no server.
  const index = await loadPersonsIndex(`data:;base64,${gzipSync(JSON.stringify(rows)).toString('base64')}`);
  const search = (text: string) => medianOf(9, () => timed(() => scanPersonsIndex(index, text, 60)));
  return [
    { what: 'a first letter among 300,000 persons', measured: await search('z'), atMost: 50 },
    { what: 'a name that nobody has, so that every row is read', measured: await search('made-up none'), atMost: 50 },
  ];
}
