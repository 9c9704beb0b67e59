/** One job of the analysis worker. The text goes out first: it is quick, and the searches are not. */
import { faceMapForRotation, invertTurnToken, remapAlg } from '../../puzzles/cube/remap-moves.ts';
import { normalizeReconToCrossFace } from '../stages/cross-face.ts';
import type { SlotOrder } from '../steps/f2l-slots.ts';
import type { CfopStepMetrics } from '../steps/step-timing.ts';
import type { AnalysisReply, AnalysisRequest, AnalysisResults, ReconInput } from './analysis-protocol.ts';
import type { ReferenceRow } from './analysis-results.ts';
import type { CaseLookups } from './cases/case-lookups.ts';
import { buildReconText } from './recon-text.ts';
import { computeSlotReferences, computeStageReferences } from './references.ts';

/** The solve with its cross on D, and the way to tell a solution of it for the cube as the reconstruction holds it. */
function heldCrossDown({ physical, viewRotation }: ReconInput, preferredRotation?: string) {
  const { scramble, moves, rotation } = normalizeReconToCrossFace(physical.scramble, physical.moves, {
    preferredRotation,
  });
  const undone = (rotation.match(/\S+/g) ?? []).reverse().map(invertTurnToken);
  const faces = faceMapForRotation([...undone, viewRotation].join(' '));
  const asViewed = <Row extends ReferenceRow>(row: Row): Row =>
    row.refSolution ? { ...row, refSolution: remapAlg(row.refSolution, faces) } : row;
  return { scramble, moves, asViewed };
}

/** The algorithms of the last layer stay as they are known, with that layer on top. */
function stageReferences(text: ReconInput, metrics: CfopStepMetrics) {
  const { scramble, moves, asViewed } = heldCrossDown(text, text.viewRotation);
  const found = computeStageReferences(scramble, moves, metrics);
  return found && { ...found, stages: found.stages.map((row) => (row.kind === 'library-alg' ? row : asViewed(row))) };
}

/** The slot order names its slots without regard to the grip, so the searches must too. */
function slotReferences(text: ReconInput, slots: SlotOrder) {
  const { scramble, moves, asViewed } = heldCrossDown(text);
  return computeSlotReferences(scramble, moves, slots)?.map(asViewed);
}

export async function runAnalysisJob(
  { id, input: { scoreable, text } }: AnalysisRequest,
  cases: CaseLookups,
  post: (reply: AnalysisReply) => void,
): Promise<void> {
  async function answer(compute: () => AnalysisResults | Promise<AnalysisResults>): Promise<void> {
    try {
      post({ id, patch: await compute() });
    } catch (error) {
      post({ id, error: String(error) });
    }
  }

  const { metrics, slots } = text;
  const failuresBefore = cases.failures;
  await answer(async () => ({ text: await buildReconText(text, cases) }));
  if (scoreable && metrics) {
    await answer(() => ({ reference: stageReferences(text, metrics) }));
    if (slots) await answer(() => ({ slotReference: slotReferences(text, slots) }));
  }
  post({ id, done: true, ...(cases.failures > failuresBefore && { lacksCaseNames: true }) });
}
