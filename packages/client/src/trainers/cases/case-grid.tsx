import { memo, type ReactNode, useDeferredValue } from 'react';
import type { TrainerCase } from '../../puzzles/training/trainer-case.ts';
import { type CaseKind, type caseGroups, shortCaseName } from './case-groups.ts';
import { casePicture } from './case-picture.ts';
import './case-dialogs.css';

export interface CaseGridProps {
  groups: ReturnType<typeof caseGroups>;
  /** One tile, with its key. */
  children: (trainerCase: TrainerCase) => ReactNode;
}

/** Enough to fill a screen. */
const GROUPS_IN_SIGHT = 5;

/** The groups below the first screenful follow just after the first frame, which then has half the pictures to draw. */
export function CaseGrid({ groups, children }: CaseGridProps) {
  const shown = useDeferredValue(Number.POSITIVE_INFINITY, GROUPS_IN_SIGHT);
  return groups.slice(0, shown).map(({ title, cases }) => (
    <section key={title} className="case-group">
      {title && <h3 lang="en">{title}</h3>}
      <div className="case-grid">{cases.map(children)}</div>
    </section>
  ));
}

/** What a tile shows of its case. */
export const CaseFace = memo(({ kind, trainerCase }: { kind: CaseKind; trainerCase: TrainerCase }) => (
  <>
    <span
      className="case-picture"
      aria-hidden="true"
      // biome-ignore lint/security/noDangerouslySetInnerHtml: drawn here, from the fixed lists of cases.
      dangerouslySetInnerHTML={{ __html: casePicture(kind, trainerCase) }}
    />
    {shortCaseName(trainerCase)}
  </>
));
