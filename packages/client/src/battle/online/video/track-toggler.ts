/**
 * Switches the camera and the microphone on and off through ports that acquire, publish and
 * unpublish tracks. Each call to enable records a fresh wish, and after each wait the call checks
 * whether its wish is still the latest. A superseded or disposed call stops its own track and
 * leaves the busy state to the newer one.
 */
export type TrackKind = 'camera' | 'microphone';

export interface TrackPorts<Track> {
  acquire(kind: TrackKind): Promise<Track>;
  publish(track: Track): Promise<unknown>;
  unpublish(track: Track): Promise<unknown>;
  error(): void;
  busy(kind: TrackKind, isBusy: boolean): void;
}

/** Only the latest wish for each kind takes effect, so quick presses never leave a camera running unseen. */
export function createTrackToggler<Track extends { stop(): void }>(ports: TrackPorts<Track>) {
  const tracks = new Map<TrackKind, Track>();
  const wishes = new Map<TrackKind, object>();
  let isDisposed = false;

  function drop(track: Track | undefined): void {
    track?.stop();
    if (track) ports.unpublish(track).catch(() => {}); // stopped, it sends nothing either way
  }
  function release(kind: TrackKind): void {
    drop(tracks.get(kind));
    tracks.delete(kind);
  }

  return {
    async enable(kind: TrackKind, isOn: boolean): Promise<void> {
      if (isDisposed) return;
      // An empty object serves as a unique mark, compared by identity.
      const wish = {};
      wishes.set(kind, wish);
      const isLatest = () => !isDisposed && wishes.get(kind) === wish;
      release(kind);
      ports.busy(kind, isOn);
      if (!isOn) return;
      try {
        const track = await ports.acquire(kind);
        // The track is not in the map yet, so no release could have reached it.
        if (!isLatest()) return track.stop();
        tracks.set(kind, track);
        await ports.publish(track);
        // An unpublish sent while publishing was under way may have come too early, so it is
        // repeated.
        if (!isLatest()) drop(track);
      } catch {
        if (!isLatest()) return; // the newer wish has released its track
        release(kind);
        ports.error();
      } finally {
        if (isLatest()) ports.busy(kind, false);
      }
    },
    dispose(): void {
      isDisposed = true;
      for (const kind of tracks.keys()) release(kind);
    },
  };
}
