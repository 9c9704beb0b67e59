/** The connected cube as it is now: in 3D, or as one of three flat pictures. */
import { renderCubeImage } from '@tavrinel/cube-image/render-cube-image.ts';
import { useState } from 'react';
import { DEFAULT_FACE_COLORS } from '../../../base/cube-colors.ts';
import type { Language } from '../../../base/localized-text.ts';
import { renderFaceletNetSvg } from '../../../pictures/facelet-net-drawing.ts';
import type { Quaternion } from '../../../puzzles/cube/quaternions.ts';
import { rotateFacelets } from '../../../puzzles/cube/rotate-facelets.ts';
import type { SensorBasisName } from '../../../puzzles/cube/sensor-basis.ts';
import type { LiveCubeMode } from '../../../records/settings/timer-settings.ts';
import { SimCubeView } from '../../../sim/view/sim-cube-view.tsx';
import { Spinner } from '../../../ui/controls/spinner.tsx';
import { type LiveCubeSnapshot, movesInDisplayOrientation } from '../live-cube-state.ts';
import './live-cube-view.css';

export interface LiveCubeViewProps extends LiveCubeSnapshot {
  language: Language;
  mode: LiveCubeMode;
  facelets: string;
  /** A rotation: how the cube is held. */
  displayOrientation: string;
  useGyro: boolean;
  /**
   * A ref and not a value, so that a new orientation can be read without rendering this view
   * again.
   */
  quatRef: { readonly current: Quaternion | undefined };
  sensorBasis: SensorBasisName;
  calibrateToken: number;
  calibrationReference: Quaternion | undefined;
}

const words = {
  state: { en: 'Current smart-cube state', zh: '智能魔方当前状态' },
  loading: { en: 'Loading', zh: '加载中' },
};

const Picture = ({ svg, alt }: { svg: string; alt: string }) => (
  // biome-ignore lint/security/noDangerouslySetInnerHtml: our own drawing, of face letters alone.
  <div className="live-cube" role="img" aria-label={alt} dangerouslySetInnerHTML={{ __html: svg }} />
);

/**
 * Takes facelets that are already rotated, as does LiveCubePicture.
 */
const LiveCubeNet = ({ facelets, alt }: { facelets: string; alt: string }) => (
  <Picture alt={alt} svg={renderFaceletNetSvg({ order: 3, serialized: facelets, faceColors: DEFAULT_FACE_COLORS })} />
);

/**
 * The renderer gets the facelets as a list of single letters, hence the spread. Without a view it
 * draws its default one.
 */
const LiveCubePicture = ({ fd, view, alt }: { fd: string; view: string | undefined; alt: string }) => (
  <Picture alt={alt} svg={renderCubeImage({ width: 88, height: 88, facelets: [...fd], view })} />
);

/**
 * The flat pictures are drawn from the facelets, the solid cube from the moves, so either can be
 * empty while the other is known.
 */
export function LiveCubeView(props: LiveCubeViewProps) {
  const { mode, useGyro, displayOrientation } = props;
  // The key starts the solid cube anew when the gyro setting or the orientation changes, for
  // instance from "true " to "true z2". Its remembered moves and loaded flag go with the old one.
  if (mode === '3d') return <SolidCube key={`${useGyro} ${displayOrientation}`} {...props} />;
  // An empty box keeps the place until the facelets are known.
  if (!props.facelets) return <div className="live-cube" />;
  // Rotated before drawing, so that both kinds of flat picture show the cube as it is held.
  const facelets = rotateFacelets(props.facelets, displayOrientation);
  const alt = words.state[props.language];
  // Every mode besides the two named here, such as "net", ends up as the net.
  if (mode !== 'q2look' && mode !== '2d') return <LiveCubeNet facelets={facelets} alt={alt} />;
  return <LiveCubePicture fd={facelets.toLowerCase()} view={mode === 'q2look' ? mode : undefined} alt={alt} />;
}

/**
 * Until the moves have been anchored once there is nothing to show: the box is empty and marked
 * busy, without a spinner.
 */
function SolidCube(props: LiveCubeViewProps) {
  const { algAnchored, language, displayOrientation } = props;
  // While the moves are worked out anew, the last known ones stay.
  const [moves, setMoves] = useState<readonly string[]>();
  // State set while rendering makes React render this component again at once. The comparison ends
  // that after one round, since moves is then the very list in the props. Later, with algAnchored
  // false, the list is left alone and the cube keeps its last position.
  if (algAnchored && moves !== props.moves) setMoves(props.moves);
  // Stays true once the view is ready, so the spinner does not come back when only the moves
  // change.
  const [isLoaded, setLoaded] = useState(false);
  return (
    <div className="live-cube" aria-busy={!algAnchored}>
      {moves && (
        <SimCubeView
          language={language}
          moves={movesInDisplayOrientation(moves, displayOrientation)}
          gyroOrientation={displayOrientation}
          quatRef={props.useGyro ? props.quatRef : undefined}
          sensorBasis={props.sensorBasis}
          calibrateToken={props.calibrateToken}
          calibrationReference={props.calibrationReference}
          view="smart"
          allowViewDrag
          animate
          realtime
          onReady={() => setLoaded(true)}
        />
      )}
      {moves && !isLoaded && <Spinner label={words.loading[language]} />}
    </div>
  );
}
