/** What a connected cube adds to the timer: itself in the picture's corner, and a word under the scramble. */
import { useStore } from 'zustand';
import { LiveCubeView } from '../../devices/cubes/screens/live-cube-view.tsx';
import { sensorBasisForBrand } from '../../puzzles/cube/sensor-basis.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { settingsOf } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import type { Subject } from '../core/subject-loader.ts';
import { cubePreRotation } from './cube-context.ts';
import { cubeOf } from './root-cube.ts';
import './live-cube-subject.css';

/** The only thing that a turn draws anew during a solve. */
export function LiveCube() {
  const { connection, view } = cubeOf(useApp());
  const { language, liveCubeView, gyroEnabled } = useRoot(settingsOf);
  const { moves, algAnchored, gyroTick, displayedCalibration } = useStore(view);
  return (
    <div className="timer-live-cube">
      <LiveCubeView
        language={language}
        mode={liveCubeView}
        moves={moves}
        algAnchored={algAnchored}
        facelets={useStore(connection.live, ({ facelets }) => facelets)}
        displayOrientation={useRoot(cubePreRotation)}
        useGyro={gyroEnabled}
        quatRef={connection.quaternion}
        sensorBasis={useStore(connection.state, ({ model }) => sensorBasisForBrand(model))}
        calibrateToken={gyroTick}
        calibrationReference={displayedCalibration}
      />
    </div>
  );
}

/** Keeps its line while it has nothing to say, so that nothing moves under the eyes of whoever is scrambling. */
function GuidanceWord() {
  const copy = useScreenCopy();
  const word = useRoot(({ cubeGuidance: now }) => {
    if (now?.correctionActive) return 'scrambleCorrection';
    if (now?.match) return 'scrambleReady';
    return now?.match === false && !now.hint ? 'scrambleMismatch' : undefined;
  });
  const title = word === 'scrambleCorrection' ? copy.scrambleCorrectionTitle : undefined;
  return (
    <p className="cube-guidance-word" role="status" data-word={word} title={title}>
      {word && copy[word]}
    </p>
  );
}

export const subject: Subject = { places: { corner: LiveCube, strip: GuidanceWord } };
