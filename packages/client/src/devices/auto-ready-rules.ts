/** How a smart cube arms the timer by itself once it is scrambled. */

/** "still": the cube has been moved, and then left alone this long. */
export const autoReadyStillMs = 2000;

/** "double-flick": the cube's last moves are exactly these. */
export const autoReadyFlickMoves: readonly string[] = Object.freeze(['U', "U'", 'U', "U'"]);
