/** Signing in with a proof key (RFC 7636, S256): the site hands out a ticket, and the API turns it into a session. */
import { createHash } from 'node:crypto';
import { Hono } from 'hono';
import { type Accounts, TICKET_SECONDS, USERS } from './accounts.ts';
import { fieldsOf, jsonBody, refuse } from './requests.ts';

const SECRET = /^[\w-]{43}$/;
/** An app's identifier as the scheme: a ticket is never sent to a web address. */
const CALLBACK = /^[a-z][a-z0-9]*(\.[a-z0-9-]+)+:\/\/auth\/callback$/;

export const signInPage = (accounts: Accounts) =>
  new Hono().get('/auth/mobile', (context) => {
    const query = fieldsOf(context.req.query());
    const callback = query.text('callback_url', CALLBACK);
    const state = query.text('state', SECRET);
    const ticket = accounts.signInTickets.issue({ user: USERS[0], challenge: query.text('code_challenge', SECRET) });
    return context.redirect(`${callback}?ticket=${ticket}&state=${state}`);
  });

export const signInRoutes = (accounts: Accounts) =>
  new Hono()
    .post('/v1/auth/mobile-session/exchange', async (context) => {
      const body = fieldsOf(await jsonBody(context));
      const proof = createHash('sha256').update(body.text('codeVerifier', SECRET)).digest('base64url');
      const ticket = accounts.signInTickets.redeem(body.text('ticket', SECRET));
      return ticket?.challenge === proof
        ? context.json(accounts.openSession(ticket.user))
        : refuse(401, 'invalid ticket');
    })
    .post('/v1/auth/refresh', (context) => context.json(accounts.openSession(accounts.signedIn(context))))
    .get('/v1/auth/me', (context) => context.json({ user: accounts.signedIn(context) }))
    .post('/v1/auth/web-session/ticket', (context) =>
      context.json({ ticket: accounts.webTickets.issue(accounts.signedIn(context)), expiresIn: TICKET_SECONDS }),
    );
