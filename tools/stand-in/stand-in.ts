/**
 * A stand-in for the product's server, so that everything that calls it runs on any machine.
 *
 * It is a peer, not a list of answers: it checks what it is sent, with no code of the client's, and keeps what it is
 * given in memory until it stops. A feature is a file that makes its routes, and a line below.
 */
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { Accounts } from './accounts.ts';
import { algSetRoutes } from './alg-sets.ts';
import { type Backups, backupRoutes } from './backups.ts';
import { competitionRoutes } from './competitions.ts';
import { personRoutes } from './persons.ts';
import { type PushDevices, pushRoutes } from './push.ts';
import { rankRoutes } from './ranks.ts';
import { replayShareRoutes } from './replay-shares.ts';
import { answerFailure } from './requests.ts';
import { Rooms, roomRoutes } from './rooms/room-routes.ts';
import { Generators } from './scrambles/generators.ts';
import { markRoutes } from './scrambles/marks.ts';
import { officialScrambleRoutes } from './scrambles/official-scrambles.ts';
import { optimalSolveRoutes } from './scrambles/optimal-solve.ts';
import { ScrambleArchive } from './scrambles/scramble-archive.ts';
import { statisticsRoutes } from './scrambles/statistics.ts';
import { signInPage, signInRoutes } from './sign-in.ts';
import { sitePages } from './site-pages.ts';

export type Answer = (request: Request) => Response | Promise<Response>;

function serve(frame: Hono, features: readonly Hono[]): Answer {
  for (const feature of features) frame.route('/', feature);
  frame.notFound((context) => context.json({ error: 'not found' }, 404)).onError(answerFailure);
  return (request) => frame.fetch(request);
}

export class StandIn {
  readonly accounts = new Accounts();
  readonly pushDevices: PushDevices = new Map();
  readonly backups: Backups = new Map();
  readonly rooms = new Rooms();
  readonly #generators = new Generators();
  readonly #archive = new ScrambleArchive(this.#generators);

  /** The web API, the static files and the WCA's public API. */
  answerApi = serve(new Hono().use(cors({ allowHeaders: ['Authorization', 'Content-Type', 'X-Battle-Token'] })), [
    signInRoutes(this.accounts),
    pushRoutes(this.accounts, this.pushDevices),
    backupRoutes(this.accounts, this.backups),
    algSetRoutes(),
    competitionRoutes(),
    personRoutes(),
    rankRoutes(),
    officialScrambleRoutes(this.#archive),
    statisticsRoutes(this.#archive),
    markRoutes(this.accounts),
    replayShareRoutes(this.accounts),
    roomRoutes(this.rooms, async (event) => (await this.#generators.run('scramble', event)).scramble),
    optimalSolveRoutes(this.accounts, this.#generators),
  ]);

  answerSite = serve(new Hono(), [signInPage(this.accounts), sitePages(this.accounts)]);

  close(): Promise<void> {
    return this.#generators.close();
  }
}
