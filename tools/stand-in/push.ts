/** The phones that would be notified. Nothing is ever sent to them. */
import { Hono } from 'hono';
import type { Accounts } from './accounts.ts';
import { fieldsOf, jsonBody, refuse } from './requests.ts';

const APP_ID = /^[a-z][\w.-]{2,100}$/;
const PROVIDER = /^(apns|fcm|getui)$/;
const ENVIRONMENT = /^(production|sandbox)$/;

/** By installation. */
export type PushDevices = Map<string, { uid: number; secret: string; clientId: string }>;

export function pushRoutes(accounts: Accounts, devices: PushDevices): Hono {
  /** An installation is changed only by whoever knows its secret. */
  function installationOf(body: ReturnType<typeof fieldsOf>) {
    const id = body.text('installationId', /^[0-9a-f-]{36}$/);
    const secret = body.text('secret', /^[0-9a-f]{64}$/);
    // An id that is not in the map yet has no stored secret, so the given one is compared with
    // itself and passes. Once it is registered, any other secret gets a 403.
    return (devices.get(id)?.secret ?? secret) === secret ? { id, secret } : refuse(403, 'invalid secret');
  }

  return new Hono()
    .get('/v1/notifications/push/config', (context) => {
      accounts.signedIn(context);
      const query = fieldsOf(context.req.query());
      // This value and the next two are checked for their form and then dropped; a bad one turns
      // the answer into a 400.
      query.text('appId', APP_ID);
      query.text('provider', PROVIDER);
      query.text('environment', ENVIRONMENT);
      return context.json({ enabled: true });
    })
    .put('/v1/notifications/push/device', async (context) => {
      const { uid } = accounts.signedIn(context);
      const body = fieldsOf(await jsonBody(context));
      const { id, secret } = installationOf(body);
      body.text('appId', APP_ID);
      body.optionalText('provider', PROVIDER);
      body.optionalText('environment', ENVIRONMENT);
      // The client id is checked while the new entry is being built, before set runs, so a refused
      // request leaves the earlier entry as it was. A repeat with the same secret replaces uid and
      // client id, which moves the phone to whoever is signed in now.
      devices.set(id, { uid, secret, clientId: body.text('clientId', /^\S{1,4096}$/) });
      return context.json({ ok: true });
    })
    .delete('/v1/notifications/push/device', async (context) => {
      devices.delete(installationOf(fieldsOf(await jsonBody(context))).id);
      return context.body(null, 204);
    });
}
