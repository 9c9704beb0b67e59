/** How the push registrar asks the server. */
import { mobileApiUrl } from '../../server/addresses.ts';
import { type Fetcher, requestWithTimeout } from '../../server/request.ts';
import type { PushPort } from './push-registrar.ts';

export const pushRequestBy =
  (fetcher: Fetcher): PushPort['request'] =>
  async (method, path, body, token) => {
    const response = await requestWithTimeout(fetcher, mobileApiUrl(`/v1${path}`), {
      method,
      headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
      body: body ? JSON.stringify(body) : null,
    });
    // A refusal such as 403 arrives as a response too. The throw keeps the registrar from noting a
    // registration, or dropping a withdrawal, that was not accepted.
    if (!response.ok) throw new Error(`Push registration ${response.status}`);
    // A reply without a body, such as a 204, would make json() fail.
    return response.body ? response.json() : undefined;
  };
