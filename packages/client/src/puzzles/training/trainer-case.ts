/** What a case of an algorithm set is, and which events train such sets. The lists themselves load when wanted. */

export interface TrainerCase {
  /** What subsets, drills and solves store. In sets without numbers it is the algorithm, and may repeat. */
  readonly id: string;
  readonly name?: string;
  readonly group?: string;
  readonly solutionAlg: string;
}

/** A seeded scramble picks a case by its place in the list: lists are never sorted, and repeats stay. */
export const frozenCases = <Case extends TrainerCase>(cases: Case[]): readonly Readonly<Case>[] =>
  Object.freeze(cases.map((trainerCase) => Object.freeze(trainerCase)));

export const SINGLE_CASE_TRAINER_EVENTS = ['oll', 'pll', 'coll', 'cmll', 'zbll', 'eg1', 'eg2'] as const;
export const TRAINER_CASE_EVENTS = ['ll', ...SINGLE_CASE_TRAINER_EVENTS] as const;

export type SingleCaseTrainerEvent = (typeof SINGLE_CASE_TRAINER_EVENTS)[number];
export type TrainerCaseEvent = (typeof TRAINER_CASE_EVENTS)[number];

export const isTimerTrainerEvent = (event: string): event is TrainerCaseEvent =>
  TRAINER_CASE_EVENTS.some((known) => known === event);

/** The events whose solves remember their case. */
export const isSingleCaseTrainerEvent = (event: string): event is SingleCaseTrainerEvent =>
  SINGLE_CASE_TRAINER_EVENTS.some((known) => known === event);
