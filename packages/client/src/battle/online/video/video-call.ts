/** One connection to a room's video. The only module that knows the video library, which arrives with it. */
import {
  ConnectionError,
  ConnectionErrorReason,
  createLocalAudioTrack,
  createLocalVideoTrack,
  DisconnectReason,
  type LocalTrack,
  Room,
  RoomEvent,
  type RoomOptions,
  Track,
  VideoPresets,
} from 'livekit-client';
import { createStore } from 'zustand/vanilla';
import { createTrackToggler, type TrackKind } from './track-toggler.ts';
import { VideoDeniedError, type VideoGrant } from './video-client.ts';
import type { VideoDisconnect, VideoErrorCode } from './video-texts.ts';

/**
 * Wraps one library room and turns its events into a plain view that the screen can subscribe to.
 * Connecting joins the room, fills the view and then asks for camera and microphone. Library
 * events trigger a full rebuild of the view instead of piecemeal edits, while busy flags are set
 * directly. The owner learns of the end and of device failures through the two callbacks, and must
 * call close to release the devices.
 */
const { resolution } = VideoPresets.h1080;

const ROOM_VIDEO_OPTIONS: RoomOptions = {
  adaptiveStream: true,
  dynacast: true,
  videoCaptureDefaults: { resolution },
  publishDefaults: {
    simulcast: true,
    videoEncoding: { maxBitrate: 3_000_000, maxFramerate: 30 },
    videoSimulcastLayers: [VideoPresets.h180, VideoPresets.h540],
    screenShareEncoding: { maxBitrate: 1_500_000, maxFramerate: 15 },
  },
};

/**
 * Reasons not listed here are told as "other".
 */
const disconnects: Partial<Record<DisconnectReason, VideoDisconnect>> = {
  [DisconnectReason.DUPLICATE_IDENTITY]: 'duplicate',
  [DisconnectReason.PARTICIPANT_REMOVED]: 'removed',
  [DisconnectReason.ROOM_DELETED]: 'ended',
  [DisconnectReason.ROOM_CLOSED]: 'ended',
  [DisconnectReason.SERVER_SHUTDOWN]: 'shutdown',
  [DisconnectReason.JOIN_FAILURE]: 'refused',
};

/**
 * After any of these events the view is rebuilt. An event left out would leave tiles, voices or
 * switches stale until the next one.
 */
const changes = [
  ...[RoomEvent.ParticipantConnected, RoomEvent.ParticipantDisconnected, RoomEvent.ParticipantNameChanged],
  ...[RoomEvent.TrackSubscribed, RoomEvent.TrackUnsubscribed, RoomEvent.TrackUnpublished],
  ...[RoomEvent.TrackMuted, RoomEvent.TrackUnmuted, RoomEvent.LocalTrackPublished, RoomEvent.LocalTrackUnpublished],
];

export type MediaTrack = Pick<Track, 'attach' | 'detach' | 'sid'>;

export interface CallView {
  readonly tiles: readonly { identity: string; name: string; isLocal: boolean; camera: MediaTrack | undefined }[];
  readonly voices: readonly MediaTrack[];
  readonly on: Readonly<Record<TrackKind, boolean>>;
  readonly busy: Readonly<Partial<Record<TrackKind | 'switch', boolean>>>;
  readonly facing: 'user' | 'environment';
  readonly canSwitch: boolean;
}

export interface CallEvents {
  /** Without a reason when there is nothing to say. */
  onDisconnected(reason: VideoDisconnect | undefined): void;
  onFailure(code: VideoErrorCode): void;
}

export class VideoCall {
  readonly view = createStore<CallView>(() => ({
    tiles: [],
    voices: [],
    on: { camera: false, microphone: false },
    busy: {},
    facing: 'user',
    canSwitch: false,
  }));
  private readonly room = new Room(ROOM_VIDEO_OPTIONS);
  /**
   * The ports look up the room and the events only when called, which is after construction.
   */
  private readonly toggler = createTrackToggler<LocalTrack>({
    // The library's own types do not fit each other where optional fields are exact.
    acquire: async (kind) =>
      (await (kind === 'camera' ? createLocalVideoTrack({ resolution }) : createLocalAudioTrack())) as LocalTrack,
    publish: (track) => this.room.localParticipant.publishTrack(track),
    unpublish: (track) => this.room.localParticipant.unpublishTrack(track),
    error: () => this.events.onFailure('media'),
    busy: (kind, isBusy) => this.setBusy(kind, isBusy),
  });

  constructor(private readonly events: CallEvents) {
    for (const event of changes) this.room.on(event, this.refresh);
    this.room.on(RoomEvent.MediaDevicesError, () => events.onFailure('media'));
    // A connection that was never made is reported as ended too, but only its failure tells why.
    this.room.on(RoomEvent.Disconnected, (reason) => this.isConnected && this.tellEnd(reason));
  }

  /**
   * Resolves once both devices have been tried. A connection failure is thrown for the owner to
   * word, except a leave request from the server, which is told as a disconnect.
   */
  async connect({ url, token }: VideoGrant): Promise<void> {
    try {
      await this.room.connect(url, token);
    } catch (error) {
      if (!(error instanceof ConnectionError)) throw error;
      const { reason, context } = error;
      if (reason === ConnectionErrorReason.LeaveRequest) return this.tellEnd(context as DisconnectReason);
      const isUnreachable = [ConnectionErrorReason.ServerUnreachable, ConnectionErrorReason.Timeout].includes(reason);
      throw isUnreachable ? new VideoDeniedError('unavailable') : error;
    }
    // This first refresh adds the local tile, and from then on the call counts as connected.
    this.refresh();
    // The toggler catches device failures itself, so a refused microphone is reported but neither
    // rejects here nor ends the call.
    await Promise.all([this.enable('camera', true), this.enable('microphone', true)]);
  }

  enable(kind: TrackKind, isOn: boolean): Promise<void> {
    return this.toggler.enable(kind, isOn);
  }

  /**
   * Restarts the published track with the opposite facing mode, so others keep the same
   * publication. The facing in the view changes only after the restart succeeds; a failure is told
   * and leaves it as it was.
   */
  async switchCamera(): Promise<void> {
    const facingMode = this.view.getState().facing === 'user' ? 'environment' : 'user';
    this.setBusy('switch', true);
    try {
      await this.ownCamera?.restartTrack({ facingMode, resolution });
      this.view.setState({ facing: facingMode });
      this.refresh();
    } catch {
      this.events.onFailure('camera');
    }
    this.setBusy('switch', false);
  }

  /**
   * Disposing first stops the held tracks without waiting for the room, and stops a track still
   * being acquired once it arrives.
   */
  close(): void {
    this.toggler.dispose();
    void this.room.disconnect();
  }

  /**
   * Derived from the view: tiles are empty until the first refresh and hold at least the local
   * participant afterwards.
   */
  private get isConnected(): boolean {
    return this.view.getState().tiles.length > 0;
  }

  /**
   * An end without a reason, or one started from this side, is passed on as undefined, so no error
   * text appears.
   */
  private tellEnd(reason: DisconnectReason | undefined): void {
    const isOwnWish = reason === undefined || reason === DisconnectReason.CLIENT_INITIATED;
    this.events.onDisconnected(isOwnWish ? undefined : (disconnects[reason] ?? 'other'));
  }

  private get ownCamera() {
    return this.room.localParticipant.getTrackPublication(Track.Source.Camera)?.videoTrack;
  }

  private setBusy(kind: TrackKind | 'switch', isBusy: boolean): void {
    this.view.setState(({ busy }) => ({ busy: { ...busy, [kind]: isBusy } }));
  }

  /**
   * An arrow field, so it can be handed to the room as a listener and keep its this.
   */
  private readonly refresh = (): void => {
    const { localParticipant: self, remoteParticipants } = this.room;
    const others = [...remoteParticipants.values()];
    const capture = this.ownCamera?.mediaStreamTrack;
    const facing = capture?.getSettings().facingMode;
    // Collects the modes the camera reports now and those it is capable of; getCapabilities is not
    // there in every browser. One "user" or "environment" among them is enough to offer switching.
    // The offer then stays, even while the camera is off. If a running camera names no facing, the
    // previous one is kept; with no camera it falls back to "user".
    const offered = [facing, ...(capture?.getCapabilities?.().facingMode ?? [])];
    this.view.setState((before) => ({
      tiles: [self, ...others].map((participant) => {
        const publication = participant.getTrackPublication(Track.Source.Camera);
        const { identity, name = '' } = participant;
        return {
          identity,
          name,
          isLocal: participant === self,
          camera: publication?.isMuted ? undefined : publication?.track,
        };
      }),
      voices: others.flatMap((other) => [...other.audioTrackPublications.values()].flatMap(({ track }) => track ?? [])),
      on: { camera: self.isCameraEnabled, microphone: self.isMicrophoneEnabled },
      facing: facing ? (facing === 'environment' ? facing : 'user') : capture ? before.facing : 'user',
      canSwitch: before.canSwitch || offered.some((mode) => mode === 'user' || mode === 'environment'),
    }));
  };
}
