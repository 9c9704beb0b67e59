/** Reading what a route is sent, and refusing it: every refusal is a 4xx with {"error": text}. */
import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import type { ClientErrorStatusCode } from 'hono/utils/http-status';

export function refuse(status: ClientErrorStatusCode, error: string): never {
  throw new HTTPException(status, { message: error });
}

export function answerFailure(error: Error, context: Context): Response {
  if (error instanceof HTTPException) return context.json({ error: error.message }, error.status);
  console.error('[stand-in]', error);
  return context.json({ error: 'internal error' }, 500);
}

/** What is too much is read to its end and dropped: a sender that is cut off would not hear the refusal. */
async function bodyText({ body }: Request, maxBytes: number): Promise<string> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  try {
    for await (const chunk of body ?? []) {
      size += chunk.length;
      if (size <= maxBytes) chunks.push(chunk);
    }
  } catch {
    refuse(400, 'invalid body');
  }
  return size > maxBytes ? refuse(413, 'body too large') : Buffer.concat(chunks).toString();
}

export async function jsonBody(context: Context, maxBytes = 16_384): Promise<Record<string, unknown>> {
  const text = await bodyText(context.req.raw, maxBytes);
  let body: unknown;
  try {
    body = JSON.parse(text);
  } catch {
    refuse(400, 'invalid body');
  }
  return typeof body === 'object' && body && !Array.isArray(body) ? { ...body } : refuse(400, 'invalid body');
}

/** The fields of a query or a body, each checked as it is taken. */
export function fieldsOf(source: Readonly<Record<string, unknown>>) {
  const invalid = (name: string) => refuse(400, `invalid ${name}`);
  function text(name: string, form: RegExp): string {
    const value = source[name];
    return typeof value === 'string' && form.test(value) ? value : invalid(name);
  }
  return {
    text,
    optionalText: (name: string, form: RegExp) => (source[name] === undefined ? undefined : text(name, form)),
    /** A query has its numbers as digits. */
    integer(name: string, min: number, max: number, otherwise?: number): number {
      const given = source[name] ?? otherwise;
      const value = typeof given === 'string' && /^\d+$/.test(given) ? Number(given) : given;
      return typeof value === 'number' && Number.isInteger(value) && value >= min && value <= max
        ? value
        : invalid(name);
    },
  };
}

export type Fields = ReturnType<typeof fieldsOf>;
