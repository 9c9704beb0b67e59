/** What the screen shows of a room's video: its switch in the top bar, and the strip of tiles. */
import { Mic, MicOff, PhoneOff, SwitchCamera, Video, VideoOff } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { Language } from '../../../base/localized-text.ts';
import { IconButton } from '../../../ui/controls/buttons.tsx';
import type { Seat } from '../seat.ts';
import { RoomVideo } from './room-video.ts';
import type { MediaTrack, VideoCall } from './video-call.ts';
import type { RoomVideoClient } from './video-client.ts';
import './room-video-strip.css';

/**
 * Connects a room's video to React. The hook keeps one RoomVideo for the component's life, opens
 * it, feeds it the current seat and stops it when the page goes out of sight. The components only
 * read its store: the toggle shows whether video is wanted, and the strip shows the call, an
 * error, or both. Inside a call, the tiles read the call's own store, and presses go back to the
 * call, whose next view redraws them.
 */
const words = {
  start: { en: 'Start video', zh: '开视频' },
  stop: { en: 'Stop video', zh: '关闭视频' },
  shrink: { en: 'Shrink', zh: '还原' },
  enlarge: { en: 'Enlarge (full quality)', zh: '放大(画质拉满)' },
  me: { en: ' (me)', zh: '(我)' },
  mute: { en: 'Mute', zh: '静音' },
  unmute: { en: 'Unmute', zh: '取消静音' },
  cameraOff: { en: 'Turn camera off', zh: '关摄像头' },
  cameraOn: { en: 'Turn camera on', zh: '开摄像头' },
  switchCamera: { en: 'Switch camera (front / back)', zh: '切换摄像头(前置 / 后置)' },
  leave: { en: 'Leave video', zh: '退出视频' },
};

interface VideoProps {
  video: RoomVideo;
  language: Language;
}

/**
 * The RoomVideo is made in a state initialiser, so rerenders keep the same instance, and the
 * client of the first render stays in use.
 */
export function useRoomVideo(client: RoomVideoClient, seat: Seat | undefined): RoomVideo {
  const [video] = useState(() => new RoomVideo(client));
  // The closer returned by open serves as the effect's cleanup, so unmounting also stops a running
  // call.
  useEffect(() => video.open(), [video]);
  useEffect(() => {
    // Runs for each new seat object. That is cheap, since follow acts only when the player token
    // or the video generation differs. Without a seat it receives undefined, which stops the
    // video.
    video.follow(seat && { code: seat.room.code, ...seat.credentials, videoGeneration: seat.videoGeneration });
  }, [video, seat]);
  useEffect(() => {
    const listening = new AbortController();
    // Stopping also clears the wish for video, so coming back to the page does not reconnect by
    // itself.
    document.addEventListener('visibilitychange', () => document.hidden && video.stop(), { signal: listening.signal });
    window.addEventListener('pagehide', () => video.stop(), { signal: listening.signal });
    return () => listening.abort();
  }, [video]);
  return video;
}

export function VideoToggleButton({ video, language }: VideoProps) {
  const { config, call, busy = false } = useStore(video.view);
  // Only a definite "not enabled" hides the button. While the config is loading or could not be
  // read, it stays.
  if (config?.enabled === false) return null;
  // A grant being fetched already counts as on, so a second press during the wait cancels it.
  const isOn = busy || call !== undefined;
  const label = words[isOn ? 'stop' : 'start'][language];
  return (
    <IconButton
      label={label}
      icon={Video}
      aria-pressed={isOn}
      aria-busy={busy}
      onClick={video.toggle}
      data-no-timer=""
    />
  );
}

export function RoomVideoStrip({ video, language }: VideoProps) {
  const { call, error } = useStore(video.view);
  // An error can stand beside a live call: a refused camera is told while the call goes on.
  if (!call && !error) return null;
  return (
    <div className="room-video" data-no-timer="">
      {call && <RoomVideoTiles call={call} language={language} onLeave={() => video.stop()} />}
      {error && (
        <p className="room-error" role="alert">
          {error[language]}
        </p>
      )}
    </div>
  );
}

/**
 * Ties a track to one media element. When the track changes, the old one is detached before the
 * new one is attached, and unmounting detaches too.
 */
function Playing({ track, as: Element }: { track: MediaTrack; as: 'video' | 'audio' }) {
  const element = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const media = element.current!;
    track.attach(media);
    // The void drops what detach returns, because an effect's cleanup must return nothing.
    return () => void track.detach(media);
  }, [track]);
  return <Element ref={element} />;
}

function RoomVideoTiles({ call, language, onLeave }: { call: VideoCall; language: Language; onLeave: () => void }) {
  const { tiles, voices, on, busy, facing, canSwitch } = useStore(call.view);
  const [spotlit, setSpotlit] = useState<string>();
  // Setting state during render makes React render again at once. The condition keeps this from
  // looping: once the enlarged participant has left, spotlit becomes undefined and the check no
  // longer holds.
  if (spotlit !== undefined && !tiles.some(({ identity }) => identity === spotlit)) setSpotlit(undefined);
  // The call's view lists the local participant first after each refresh, so an empty list means
  // that no connection stands yet.
  const isConnecting = tiles.length === 0;
  return (
    <>
      {voices.map((voice) => (
        <Playing key={voice.sid} track={voice} as="audio" />
      ))}
      <div className="room-video-tiles">
        {tiles.map(({ identity, name, isLocal, camera }) => (
          <button
            key={identity}
            type="button"
            title={words[identity === spotlit ? 'shrink' : 'enlarge'][language]}
            aria-pressed={identity === spotlit}
            data-mirrored={isLocal && facing === 'user' ? '' : undefined}
            onClick={() => setSpotlit(identity === spotlit ? undefined : identity)}
          >
            {camera ? <Playing track={camera} as="video" /> : <VideoOff className="icon" aria-hidden="true" />}
            <span>{(name || identity) + (isLocal ? words.me[language] : '')}</span>
          </button>
        ))}
      </div>
      <div className="room-video-controls">
        <IconButton
          label={words[on.microphone ? 'mute' : 'unmute'][language]}
          icon={on.microphone ? Mic : MicOff}
          aria-pressed={on.microphone}
          disabled={isConnecting || busy.microphone}
          onClick={() => call.enable('microphone', !on.microphone)}
        />
        <IconButton
          label={words[on.camera ? 'cameraOff' : 'cameraOn'][language]}
          icon={on.camera ? Video : VideoOff}
          aria-pressed={on.camera}
          disabled={isConnecting || busy.camera}
          onClick={() => call.enable('camera', !on.camera)}
        />
        {canSwitch && (
          <IconButton
            label={words.switchCamera[language]}
            icon={SwitchCamera}
            disabled={!on.camera || busy.switch}
            onClick={() => call.switchCamera()}
          />
        )}
        <IconButton label={words.leave[language]} icon={PhoneOff} onClick={onLeave} />
      </div>
    </>
  );
}
