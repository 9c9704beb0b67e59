/** Named places on the screen, and the boundary that keeps a failing piece from taking the others with it. */
import { Component, type ReactNode, useMemo } from 'react';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { Button } from '../../ui/controls/buttons.tsx';
import type { AppServices } from '../app-services.ts';
import { AppContext, useApp, useCopy } from './app-context.ts';
import type { LayerId } from './layers.ts';
import { type PlaceName, reportFailedPiece } from './subject-loader.ts';

/** What the present subjects draw in a place; nothing when none does, so that a layout can leave the room out. */
export function usePlace(name: PlaceName): ReactNode {
  const here = useStore(
    useApp().subjects.present,
    useShallow((all) => all.filter(({ subject }) => subject.places?.[name])),
  );
  return useMemo(() => {
    const pieces = here.map(({ key, subject, layer }) => {
      const Piece = subject.places![name]!;
      return (
        <Boundary key={key} layer={layer}>
          <Piece />
        </Boundary>
      );
    });
    return pieces.length > 0 ? pieces : undefined;
  }, [here, name]);
}

export const Place = ({ name }: { name: PlaceName }) => usePlace(name);

/** A piece that fails gives way to a notice with a second try; a layer that fails closes. */
export class Boundary extends Component<{ layer?: LayerId | undefined; children: ReactNode }, { failed: boolean }> {
  static override contextType = AppContext;
  declare context: AppServices;
  override state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  override componentDidCatch(error: unknown): void {
    if (this.props.layer) reportFailedPiece(this.context, error, this.props.layer);
    else console.warn('[shell] piece failed:', error);
  }

  override render(): ReactNode {
    if (!this.state.failed) return this.props.children;
    return !this.props.layer && <FailedPiece onRetry={() => this.setState({ failed: false })} />;
  }
}

function FailedPiece({ onRetry }: { onRetry: () => void }) {
  const copy = useCopy();
  return (
    <p className="failed-piece" role="alert" data-no-timer="">
      {copy.actionFailed}
      <Button tone="quiet" onClick={onRetry}>
        {copy.retry}
      </Button>
    </p>
  );
}
