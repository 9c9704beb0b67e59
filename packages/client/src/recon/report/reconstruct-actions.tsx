/*
 * Offers the sharing of a solve's replay and, if the caller wants it, the reuse of its scramble.
 * The link is made on the press and not before; useCopied then drives the icon, the label and the
 * failure notice. The host comes as a prop, so the buttons also work outside the report's context.
 */
import { Check, Forward } from 'lucide-react';
import type { SolveRecord } from '../../records/timer-records.ts';
import { Button, IconButton } from '../../ui/controls/buttons.tsx';
import { CopyFailure } from './copy-failure.tsx';
import type { ReconstructHost } from './recon-host.ts';
import { useCopied } from './use-copied.ts';

const words = {
  noMoves: { en: 'No move log — share unavailable', zh: '没有动作记录，无法分享回放' },
  copy: { en: 'Copy share link', zh: '复制分享链接' },
  copied: { en: 'Link copied', zh: '链接已复制' },
  useScramble: { en: 'Use this scramble', zh: '用这条打乱' },
};

export interface ReconstructActionsProps {
  host: ReconstructHost;
  solve: SolveRecord;
  onUseScramble?: ((scramble: string) => void) | undefined;
  placement: 'recap' | 'report';
}

export function ReconstructActions({ host, solve, onUseScramble, placement }: ReconstructActionsProps) {
  const [isCopied, attemptCopy, hasFailed] = useCopied('[reconstruct] copy share link failed:');
  // A replay needs moves. With an undefined or empty log the button stays visible but disabled,
  // and its label gives the reason.
  const hasMoves = Boolean(solve.moves?.length);
  const copyText = isCopied ? words.copied : words.copy;
  // The link must be resolved before it can be written. Both waits sit in the one attempt, so a
  // failure of either reaches the same notice.
  const buttons = (
    <>
      <IconButton
        label={host.localize(hasMoves ? copyText : words.noMoves)}
        icon={isCopied ? Check : Forward}
        disabled={!hasMoves}
        onClick={() => attemptCopy(async () => host.writeClipboardText(await host.replayUrl(solve)))}
      />
      {onUseScramble && solve.scramble.trim() && (
        <Button onClick={() => onUseScramble(solve.scramble)}>{host.localize(words.useScramble)}</Button>
      )}
      {hasFailed && <CopyFailure localize={host.localize} />}
    </>
  );
  // Only the report adds a row of its own; a recap gets the bare fragment and lays the buttons out
  // itself.
  return placement === 'report' ? <div className="recon-actions">{buttons}</div> : buttons;
}
