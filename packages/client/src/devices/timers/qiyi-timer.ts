/** The QiYi timer and adapter: silent until greeted with their own address, and wanting each result acknowledged. */
import { expandAes128Key } from '../bluetooth/aes.ts';
import type { TimerDeviceEvent } from '../timer-devices.ts';
import {
  buildQiYiTimerHello,
  createQiYiTimerReassembler,
  decodeQiYiTimerEvent,
  encryptQiYiTimerPackets,
  parseQiYiTimerFrame,
  QIYI_EVENT,
  QIYI_HELLO,
} from './qiyi-timer-frames.ts';
import { stopQuietly, type TimerLink, type TimerLinkSession } from './timer-link.ts';

export const qiyiTimerIds = {
  service: '0000fd50-0000-1000-8000-00805f9b34fb',
  write: '00000001-0000-1001-8001-00805f9b07d0',
  notify: '00000002-0000-1001-8001-00805f9b07d0',
} as const;

/** A likely address, for the person to confirm: the name ends with its last four digits. */
export function qiyiTimerMacFromName(name: string): string | undefined {
  const [, model, high, low] = /^QY-(Timer|Adapter).*-([\dA-F]{2})([\dA-F]{2})$/.exec(name.trim()) ?? [];
  return model && `${model === 'Adapter' ? 'CC:A8' : 'CC:A1'}:00:00:${high}:${low}`;
}

/** The last result, for all links to the timer: one that it holds for lost it sends again, also after a reconnect. */
export interface QiYiTimerMemory {
  lastStop?: string;
}

export async function startQiYiTimerSession(
  link: TimerLink,
  onEvent: (event: TimerDeviceEvent) => void,
  { mac, key, memory }: { mac: string | undefined; key: Uint8Array; memory: QiYiTimerMemory },
): Promise<TimerLinkSession> {
  const hello = buildQiYiTimerHello(mac);
  if (!hello) throw new Error('QiYi timer requires a MAC address');
  const qiyiTimerKeySchedule = expandAes128Key(key);
  const reassembler = createQiYiTimerReassembler(qiyiTimerKeySchedule);
  let isOpen = true;
  let writes = Promise.resolve();
  let lastSN = Number.NaN;

  /** One frame after the other, so that their packets never mix. */
  function send(sendSN: number, ackSN: number, cmd: number, data: ArrayLike<number>): Promise<void> {
    const sent = writes.then(async () => {
      for (const packet of encryptQiYiTimerPackets(sendSN, ackSN, cmd, data, qiyiTimerKeySchedule))
        if (isOpen) await link.write(packet);
    });
    writes = sent.catch(() => {}); // a failure is for the sender to mind
    return sent;
  }

  const stop = await link.subscribe((packet) => {
    const whole = reassembler.push(packet);
    const frame = whole && parseQiYiTimerFrame(whole);
    if (!frame) return;
    const isInTurn = frame.sendSN === lastSN + 1;
    lastSN = frame.sendSN;
    const heard = frame.cmd === QIYI_EVENT && decodeQiYiTimerEvent(frame.data);
    if (!heard) return;
    if (heard.needsAck) {
      void send(frame.ackSN + 1, frame.sendSN, QIYI_EVENT, [0]); // the result counts even if this is lost
      // A result that is sent again during the next run must not end that run with the old time. But a timer that has
      // begun to count anew may come to the same number with the same time, and then the number is in its turn.
      const thisStop = `${frame.sendSN}:${frame.data}`;
      if (thisStop === memory.lastStop && !isInTurn) return;
      memory.lastStop = thisStop;
    }
    onEvent(heard.event);
  });

  async function cleanup(): Promise<void> {
    if (!isOpen) return;
    isOpen = false;
    await stopQuietly(stop);
  }

  try {
    await send(1, 0, QIYI_HELLO, hello);
  } catch (error) {
    await cleanup();
    throw error;
  }
  return { cleanup };
}
