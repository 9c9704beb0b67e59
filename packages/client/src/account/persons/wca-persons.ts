/** People as the WCA's public API knows them. Nothing here fails: without an answer there is nobody. */
import { asRecord, isText } from '../../base/value-checks.ts';
import { wcaApiUrl } from '../../server/addresses.ts';
import { type Fetcher, platformFetcher, requestJson } from '../../server/request.ts';

export interface WcaPerson {
  readonly id: string;
  readonly name: string;
  /** Empty when it is not known. */
  readonly country_iso2: string;
}

export const WCA_ID_PATTERN = /^\d{4}[A-Z]{4}\d{2}$/;

/** The id that a text spells, whatever its case and the blanks around it. */
export function readWcaId(text: string): string | undefined {
  const id = text.trim().toUpperCase();
  return WCA_ID_PATTERN.test(id) ? id : undefined;
}

const textOf = (value: unknown): string => (isText(value) ? value : '');

export function parseWcaPerson(value: unknown): WcaPerson | undefined {
  const person = asRecord(value);
  const id = textOf(person.wca_id) || textOf(person.id);
  if (!WCA_ID_PATTERN.test(id)) return undefined;
  const country = textOf(person.country_iso2) || textOf(asRecord(person.country).iso2);
  return { id, name: textOf(person.name) || id, country_iso2: country };
}

const personIn = (entry: unknown) => parseWcaPerson(asRecord(entry).person);
const personsIn = (body: unknown) => (Array.isArray(body) ? body.flatMap((entry) => personIn(entry) ?? []) : undefined);

/** Asks each path once. A failure is forgotten, so that a moment without network does not last until the restart. */
function remembering<Answer>(parse: (body: unknown) => Answer | undefined) {
  const answers = new Map<string, Promise<Answer | undefined>>();
  return (path: string, fetcher: Fetcher): Promise<Answer | undefined> => {
    const kept = fetcher === platformFetcher ? answers : undefined;
    const answer = kept?.get(path) ?? requestJson(fetcher, wcaApiUrl(path), parse).catch(() => void kept?.delete(path));
    kept?.set(path, answer);
    return answer;
  };
}

const search = remembering(personsIn);
const lookUp = remembering(personIn);

export async function searchWcaPersons(text: string, limit = 8, fetcher = platformFetcher): Promise<WcaPerson[]> {
  const query = text.trim().toLowerCase();
  if (!query) return [];
  const persons = await search(`/persons?${new URLSearchParams({ q: query })}`.replaceAll('+', '%20'), fetcher);
  return persons?.slice(0, limit) ?? [];
}

export async function lookupWcaPerson(wcaId: string, fetcher = platformFetcher): Promise<WcaPerson | undefined> {
  const id = readWcaId(wcaId);
  return id === undefined ? undefined : lookUp(`/persons/${id}`, fetcher);
}
