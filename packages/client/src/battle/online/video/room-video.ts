/** When a room's video is on: only by the person's wish, and never longer than the room or the page is before them. */
import { createStore } from 'zustand/vanilla';
import type { LocalizedText } from '../../../base/localized-text.ts';
import type { BattleCredentials } from '../room/battle-api.ts';
import type { VideoCall } from './video-call.ts';
import { type RoomVideoClient, type VideoConfig, VideoDeniedError, type VideoGrant } from './video-client.ts';
import { type VideoErrorCode, videoDisconnectText, videoErrorText } from './video-texts.ts';

const TRIES = 3;

export interface VideoPlace extends BattleCredentials {
  readonly code: string;
  readonly videoGeneration: string;
}

export interface VideoView {
  readonly config?: VideoConfig | undefined;
  readonly call?: VideoCall | undefined;
  /** A grant is being fetched. */
  readonly busy?: boolean;
  readonly error?: LocalizedText | undefined;
}

export class RoomVideo {
  readonly view = createStore<VideoView>(() => ({}));
  private place: VideoPlace | undefined;
  /** Outlasts an attempt that was refused or cut off: the next generation of the room may let it in. */
  private isWanted = false;
  /** Of the attempt under way; whatever an aborted one still reports is not heard. */
  private attempt: AbortController | undefined;

  constructor(private readonly client: RoomVideoClient) {}

  /** Returns what closes it. */
  open(): () => void {
    const opened = new AbortController();
    void this.client.getConfig(opened.signal).then((config) => {
      if (opened.signal.aborted) return;
      if (config?.enabled === false) this.stop();
      this.view.setState({ config });
    });
    return () => {
      opened.abort();
      this.stop();
    };
  }

  /** A new generation of the same room needs a new grant. */
  follow(place: VideoPlace | undefined): void {
    const before = this.place;
    this.place = place;
    if (place?.playerToken !== before?.playerToken) this.stop();
    else if (place && this.isWanted && place.videoGeneration !== before?.videoGeneration) void this.start(place);
  }

  readonly toggle = (): void => {
    if (this.attempt) this.stop();
    else if (this.place) void this.start(this.place);
  };

  stop(): void {
    this.isWanted = false;
    this.end();
  }

  private end(error?: LocalizedText): void {
    this.attempt?.abort();
    this.attempt = undefined;
    this.view.getState().call?.close();
    this.view.setState({ call: undefined, busy: false, error });
  }

  private async start(place: VideoPlace): Promise<void> {
    this.end();
    this.isWanted = true;
    this.attempt = new AbortController();
    const { signal } = this.attempt;
    const textOf = (code: VideoErrorCode) => videoErrorText(code, this.view.getState().config?.maxParticipants);
    this.view.setState({ busy: true });
    try {
      const [grant, { VideoCall }] = await Promise.all([this.grantFor(place, signal), import('./video-call.ts')]);
      if (signal.aborted) return;
      const call = new VideoCall({
        onDisconnected: (reason) => {
          if (signal.aborted) return;
          // Two devices that both came back would push each other out for ever.
          if (reason === 'duplicate') this.isWanted = false;
          this.end(videoDisconnectText(reason));
        },
        onFailure: (code) => signal.aborted || this.view.setState({ error: textOf(code) }),
      });
      this.view.setState({ call, busy: false });
      await call.connect(grant);
    } catch (error) {
      if (!signal.aborted) this.end(textOf(error instanceof VideoDeniedError ? error.reason : 'connect'));
    }
  }

  private async grantFor({ code, playerId, playerToken }: VideoPlace, signal: AbortSignal): Promise<VideoGrant> {
    for (let tries = 1; ; tries++) {
      try {
        return await this.client.getToken(code, playerId, playerToken, signal);
      } catch (error) {
        if (tries === TRIES || !(error instanceof VideoDeniedError) || error.reason !== 'changed') throw error;
      }
    }
  }
}
