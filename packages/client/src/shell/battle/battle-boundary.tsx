import type { ReactNode } from 'react';
import { ShellTopBar } from '../../timer/surface/shell-top-bar.tsx';
import { Boundary } from '../core/places.tsx';
import { PlayersControl } from './players-control.tsx';

/** A battle's screen holds the only way back to the single player's timer, so its failure keeps that way open. */
class BattleBoundary extends Boundary {
  override render(): ReactNode {
    if (!this.state.failed) return super.render();
    return (
      <section>
        <ShellTopBar controls={<PlayersControl />} />
        {super.render()}
      </section>
    );
  }
}

export const withWayBack = (View: () => ReactNode) => () => (
  <BattleBoundary>
    <View />
  </BattleBoundary>
);
