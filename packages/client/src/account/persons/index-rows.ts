/** The file of all persons, and the search in it. It has some 300,000 rows, so a worker holds it. */
import { isText } from '../../base/value-checks.ts';

type PersonRow = readonly [wcaId: string, name: string, iso2?: unknown];

export interface PersonsIndex {
  readonly records: readonly PersonRow[];
  /** For each row, what a search looks through. */
  readonly haystacks: readonly string[];
}

export interface PersonsIndexHit {
  readonly wcaId: string;
  readonly name: string;
  readonly iso2: string;
  readonly avatarUrl: '';
}

const isRow = (row: unknown): row is PersonRow => Array.isArray(row) && isText(row[0]) && isText(row[1]);

/** A host that names the packing in its headers has the web view undo it, so the first bytes decide. */
async function unpacked(response: Response): Promise<Response> {
  const file = await response.blob();
  const [first, second] = new Uint8Array(await file.slice(0, 2).arrayBuffer());
  const isPacked = first === 0x1f && second === 0x8b;
  return new Response(isPacked ? file.stream().pipeThrough(new DecompressionStream('gzip')) : file);
}

export async function loadPersonsIndex(address: string): Promise<PersonsIndex> {
  // No time-out: nobody waits for it, and on a slow network it is better late than never.
  const response = await fetch(address, { cache: 'force-cache' });
  if (!response.ok) throw new Error(`persons index fetch ${response.status}`);
  const rows: unknown = await (await unpacked(response)).json();
  if (!Array.isArray(rows)) throw new Error('invalid persons index');
  const records = rows.filter(isRow);
  return { records, haystacks: records.map(([wcaId, name]) => `${wcaId}|${name}`.toLowerCase()) };
}

export function scanPersonsIndex({ records, haystacks }: PersonsIndex, text: string, limit: number): PersonsIndexHit[] {
  const query = text.trim().toLowerCase();
  const hits: PersonsIndexHit[] = [];
  for (let row = 0; query && row < haystacks.length && hits.length < limit; row++) {
    if (!haystacks[row]!.includes(query)) continue;
    const [wcaId, name, iso2] = records[row]!;
    hits.push({ wcaId, name, iso2: isText(iso2) ? iso2 : '', avatarUrl: '' });
  }
  return hits;
}
