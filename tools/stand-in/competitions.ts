/** The competitions: made up, as their names say, and held in real cities, so that the place names have work. */
import { Hono } from 'hono';

export interface Competition {
  readonly id: string;
  readonly name: string;
  readonly nameZh?: string;
  readonly country: string;
  readonly city: string;
  readonly date: string;
  /** Only those that are over have any. The 4x4x4 is rare because its scrambles take long to make. */
  readonly events: readonly string[];
  /** The index of difficulties has not got to it yet. */
  readonly isUnindexed?: true;
}

function madeUp(
  title: string,
  date: string,
  city: string,
  country: string,
  events: string,
  more: Partial<Competition> = {},
): Competition {
  const name = `Made-up ${title} ${date.slice(0, 4)}`;
  return { id: name.replace(/\W/g, ''), name, date, city, country, events: events.split(' ').filter(Boolean), ...more };
}

// biome-ignore format: one row a competition
export const PAST_COMPETITIONS: readonly Competition[] = [
  madeUp('Harbour Open', '2018-04-14', 'Sydney, New South Wales', 'Australia', '333 222 333oh 333ft pyram skewb'),
  madeUp('Lake Open', '2021-10-02', 'Hangzhou, Zhejiang', 'China', '333 222 333oh pyram skewb clock', { nameZh: '2021年虚构湖畔魔方公开赛' }),
  madeUp('Big Cubes', '2022-06-18', 'Kraków', 'PL', '333 444 555 666 777 minx'),
  madeUp('Quiet Day', '2023-02-25', 'Multiple Cities', 'XE', '333bf 333fm 333mbf 444bf 555bf'),
  madeUp('Island Open', '2024-08-10', 'Taipei City', 'Chinese Taipei', '333 222 333bf pyram skewb sq1', { nameZh: '2024年虚构海岛魔方公开赛' }),
  madeUp('Championship', '2025-07-04', 'Seattle, Washington', 'USA', '333 222 333oh clock minx', { isUnindexed: true }),
];

const upcoming = [madeUp('Future Open', `${new Date().getFullYear() + 1}-05-01`, 'Cardiff', 'United Kingdom', '')];

const indexOf = (competitions: readonly Competition[]) =>
  competitions.map(({ id, name, country, city, date }) => ({
    id,
    name,
    country,
    city,
    start_date: date,
    end_date: date,
  }));

const namesZh = Object.fromEntries(PAST_COMPETITIONS.flatMap(({ name, nameZh }) => (nameZh ? [[name, nameZh]] : [])));

export const competitionRoutes = () =>
  new Hono()
    .get('/stats/all_past_comps.json', (context) => context.json(indexOf(PAST_COMPETITIONS)))
    .get('/stats/all_upcoming_comps.json', (context) => context.json(indexOf(upcoming)))
    .get('/stats/comp_names_zh.json', (context) => context.json(namesZh));
