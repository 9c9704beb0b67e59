/** The web view's audio inputs, as a data line needs them. */

export interface AudioInput {
  readonly deviceId: string;
  readonly label: string;
}

const INPUT_KEY = 'timer.stackmat.deviceId';
const BLOCK_SAMPLES = 1024;

export function storedInput(): string {
  try {
    return localStorage.getItem(INPUT_KEY) ?? '';
  } catch {
    return ''; // a web view may forbid its storage
  }
}

export function storeInput(deviceId: string): void {
  try {
    localStorage.setItem(INPUT_KEY, deviceId);
  } catch {
    // The choice then lasts until the app closes.
  }
}

/** Whatever improves a voice destroys the packets. */
export async function openMicrophone(deviceId: string): Promise<MediaStream> {
  if (!navigator.mediaDevices?.getUserMedia) throw new Error('mic-not-supported');
  const untouched = { echoCancellation: false, noiseSuppression: false, autoGainControl: false };
  return navigator.mediaDevices.getUserMedia({
    audio: deviceId ? { ...untouched, deviceId: { exact: deviceId } } : untouched,
  });
}

export function closeMicrophone(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

/** Labels are mostly empty until the microphone has been allowed once. */
export async function listInputDevices(): Promise<AudioInput[]> {
  // Without a list the system's own input can still be used.
  const devices = await navigator.mediaDevices?.enumerateDevices?.().catch(() => []);
  return (devices ?? [])
    .filter(({ kind }) => kind === 'audioinput')
    .map(({ deviceId, label }, index) => ({ deviceId, label: label || `microphone ${index + 1}` }));
}

/** Hands every block of the stream to the listener that `listenAt` makes for its sample rate; returns what ends that. */
export function tapStream(
  stream: MediaStream,
  listenAt: (sampleRate: number) => (samples: Float32Array) => void,
): () => void {
  if (typeof AudioContext === 'undefined') throw new Error('audio-not-supported');
  const context = new AudioContext();
  // Neither is waited for or minded: a refused resume shows as a silent line, and a closed context is what was wanted.
  const resume = () => {
    if (context.state !== 'running' && context.state !== 'closed') context.resume().catch(() => {});
  };
  const close = () => {
    context.onstatechange = null;
    context.close().catch(() => {});
  };
  try {
    const listen = listenAt(context.sampleRate);
    const input = context.createMediaStreamSource(stream);
    const processor = context.createScriptProcessor(BLOCK_SAMPLES, 1, 1);
    // A processor runs only while it leads to the output, where nothing must be heard.
    const mute = context.createGain();
    mute.gain.value = 0;
    processor.onaudioprocess = (event) => listen(event.inputBuffer.getChannelData(0));
    input.connect(processor).connect(mute).connect(context.destination);
    context.onstatechange = resume;
    resume();
    return () => {
      processor.onaudioprocess = null;
      for (const node of [processor, mute, input]) node.disconnect();
      close();
    };
  } catch (error) {
    close();
    throw error;
  }
}
